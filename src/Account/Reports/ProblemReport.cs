/*
 * Asks for consent, sends the report as the work of that question, and tells the outcome in a
 * second one.
 */
using Pawnhollow.Core;

namespace Pawnhollow.Account;

/// <summary>Sends those who make the game what they need to mend a problem, once somebody has agreed to it.</summary>
public sealed class ProblemReport(IDiagnosticsReporter reporter, Screens screens, Log log, IAnalytics? analytics = null)
{
    private const string Title = "Pebblecap.DiagnosticsReporter.ButtonTitle";

    /// <param name="message">Where it comes from.</param>
    public async Task Send(string message)
    {
        // Stands for success unless the work below overwrites it; the second question reads it
        // only after the first has closed.
        var answer = "Pebblecap.DiagnosticsReporter.Confirm";
        var question = new Question("Pebblecap.DiagnosticsReporter.PopupTitle")
        {
            Title = Title,
            Yes = "Pebblecap.Yes",
            No = "Pebblecap.No",
            Work = async () =>
            {
                try
                {
                    await reporter.Report(message);
                    // Counted only once the report has gone out, as a failure jumps past it;
                    // without analytics nothing is logged.
                    analytics?.LogEvent("Send Diagnostic Report");
                }
                catch (DiagnosticsReporterException exception)
                {
                    log.Warn($"A report did not arrive: {exception.Message}");
                    // The failure ends here, so somebody who agreed still gets a second question,
                    // now with the reason. After a no, nothing more is shown.
                    answer = exception is DiagnosticsReporterNetworkException
                        ? "Pebblecap.Dialog.NoConnection.Message"
                        : "Pebblecap.Dialog.SomethingWrong.Message";
                }
            },
        };
        if (await screens.Ask(question)) await screens.Ask(new Question(answer) { Title = Title });
    }
}
