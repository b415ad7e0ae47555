using Pawnhollow.Core;

namespace Pawnhollow;

/// <summary>Sends those who make the game what they need to mend a problem, once the user has agreed to it.</summary>
public sealed class ProblemReport(IDiagnosticsReporter reporter, Screens screens, Log log, ProblemReportTexts texts)
{
    /// <summary>A report has arrived, and the user has been told.</summary>
    public event Action? ReportSent;

    /// <param name="message">Where it comes from.</param>
    public async Task Send(string message)
    {
        Exception? failure = null;
        var question = new Question(texts.Question)
        {
            Title = texts.Title,
            Yes = texts.Yes,
            No = texts.No,
            Work = async attempt =>
            {
                try
                {
                    // A part of it may arrive at once.
                    attempt.Commit("late-report");
                    await reporter.Report(message);
                }
                catch (Exception exception) when (!attempt.IsGivenUp
                    && exception is DiagnosticsReporterException or IOException or UnauthorizedAccessException)
                {
                    log.Warn($"A report did not arrive: {exception.Message}");
                    failure = exception;
                }
            },
        };
        if (!await screens.Ask(question)) return;
        await screens.Ask(Tell(failure));
        if (failure is null) ReportSent.Raise();
    }

    private Question Tell(Exception? failure) => failure switch
    {
        null => new Question(texts.Sent) { Title = texts.SentTitle, Yes = texts.Ok },
        DiagnosticsReporterNetworkException => new Question(ServiceFaults.Of(failure) == ServiceFault.NoAnswer ? LoginQuestions.MessageOf(failure) : texts.NoConnection)
        {
            Title = texts.FailureTitle,
            Yes = texts.Ok,
        },
        _ => new Question(texts.Failure)
        {
            Title = texts.FailureTitle,
            Yes = texts.Ok,
            Detail = texts.HasDetails ? $"{failure.GetType()} : {failure.Message}" : null,
        },
    };
}
