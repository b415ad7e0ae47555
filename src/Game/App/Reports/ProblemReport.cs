using Pawnhollow.Backend;

namespace Pawnhollow;

/// <summary>
/// Sends a diagnostic report to the developers after the user has agreed; there are no automatic crash reports. A report that does not
/// arrive is not sent again: the user is told, and can repeat it.
/// </summary>
public sealed class ProblemReport(IDiagnosticsReporter reporter, Screens screens, Game game, ProblemReportTexts texts, ILoginAccessController? login = null)
{
    /// <summary>Raised when a report has arrived.</summary>
    public event Action? ReportSent;

    /// <param name="message">Tells the developers where in the game the user started the report.</param>
    public async Task Send(string message)
    {
        Exception? failure = null;
        var question = new Question(texts.Question)
        {
            Title = texts.Title,
            Yes = texts.Yes,
            No = texts.No,
            Work = async pendingOperation =>
            {
                try
                {
                    // Parts of the report may arrive at once, so it can't be cancelled any more.
                    pendingOperation.Commit("late-report");
                    await RefreshLogin();
                    await reporter.Report(message);
                    ReportSent.Raise();
                }
                catch (Exception exception) when (exception is DiagnosticsReporterException or IOException or UnauthorizedAccessException
                    && !pendingOperation.IsAbandoned)
                {
                    game.Log.Warn($"Sending a problem report failed: {exception.Message}");
                    failure = exception;
                }
            },
        };
        if (!await screens.Ask(question)) return;
        await screens.Ask(MakeResultDialog(failure));
    }

    /// <summary>Refreshes an expired token. The report is sent even if that fails, because it may be about this login.</summary>
    private async Task RefreshLogin()
    {
        try
        {
            if (login is { LoggedIn: true }) await login.CheckOrRefreshToken();
        }
        catch (ServiceException exception)
        {
            game.Log.Info($"The report is sent without a new token: {exception.GetBaseException().Message}");
        }
    }

    private Question MakeResultDialog(Exception? failure) => failure switch
    {
        null => new Question(texts.Sent) { Title = texts.SentTitle, Yes = texts.Ok },
        DiagnosticsReporterNetworkException =>
            new Question(ServiceFaults.Of(failure) == ServiceFault.NoAnswer ? LoginDialogs.MessageOf(failure) : texts.NoConnection)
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
