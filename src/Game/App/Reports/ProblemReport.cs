using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow;

/// <summary>
/// Sends a diagnostic report to the developers after the user has agreed; there are no automatic crash reports. If the user does not wait,
/// it is sent again for up to 30 days until it arrives, each time with the current log.
/// </summary>
public sealed class ProblemReport(IDiagnosticsReporter reporter, Screens screens, Game game, RoutineScope routineScope, ProblemReportTexts texts,
    ILoginAccessController? login = null) : IStartable
{
    private const string LateNotice = "late-report";

    /// <summary>In seconds. Reports are large, and an overloaded service needs time to recover.</summary>
    private const double RetryInterval = 300;

    /// <summary>After this time the log hardly covers the problem any more, so the report is given up.</summary>
    private static readonly TimeSpan MaxAge = TimeSpan.FromDays(30);

    private Outbox<AgreedReport> outbox = null!;

    /// <summary>Raised when a report has arrived.</summary>
    public event Action? ReportSent;

    /// <summary>
    /// Sends the waiting reports now and every few minutes. Not while another account is signed in, because a report names the current
    /// account.
    /// </summary>
    public void Start()
    {
        outbox = new Outbox<AgreedReport>("unsentReports.json", Deliver, game, routineScope,
            one => one.Account.Length == 0 || screens.Notices.Account() is var account && (account.Length == 0 || account == one.Account));
        outbox.Refused += NotifyFailure;
        _ = routineScope.Run(async () =>
        {
            for (; ; await RealSeconds(RetryInterval)) outbox.Send();
        });
    }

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
                    pendingOperation.Commit();
                    var report = new AgreedReport { Account = screens.Notices.Account(), Message = message, Time = game.Calendar.UnixMilliseconds };
                    await outbox.Deliver(report, pendingOperation);
                }
                catch (Exception exception) when (exception is DiagnosticsReporterException or IOException or UnauthorizedAccessException)
                {
                    game.Log.Warn($"Sending a problem report failed: {exception.Message}");
                    failure = exception;
                }
            },
        };
        if (!await screens.Ask(question)) return;
        await screens.Ask(MakeResultDialog(failure));
    }

    /// <summary>Moves the waiting reports of a removed account to `heir`. If that is empty, they are sent whoever is signed in.</summary>
    public void Reassign(string account, string heir) => outbox.Change(one => one.Account == account, one => one.Account = heir);

    private async Task Deliver(AgreedReport report)
    {
        var now = game.Calendar.UnixMilliseconds;
        await RefreshLogin();
        try
        {
            await reporter.Report(report.Message);
        }
        catch (DiagnosticsReporterException) when (now - report.Time > MaxAge.TotalMilliseconds)
        {
            NotifyFailure(report);
            return;
        }
        screens.Notices.Forget(LateNotice, account: report.Account);
        ReportSent.Raise();
        // The log in this report covers older waiting reports of the account too.
        outbox.Forget(one => one.Account == report.Account && one.Time <= now);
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

    private void NotifyFailure(AgreedReport report) => screens.Notices.Add(LateNotice, account: report.Account);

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

    [Stored("AgreedReport")]
    private sealed class AgreedReport
    {
        /// <summary>Id of the account that was signed in; empty if there was none.</summary>
        [Stored("account")] public string Account { get; set; } = "";

        [Stored("message")] public string Message { get; set; } = "";

        /// <summary>When the user agreed, as Unix time in milliseconds.</summary>
        [Stored("time")] public long Time { get; set; }
    }
}
