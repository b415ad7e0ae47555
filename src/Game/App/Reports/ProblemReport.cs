using Pawnhollow.Core;

namespace Pawnhollow;

/// <summary>
/// Sends those who make the game what they need to mend a problem, once the user has agreed to it. When he does not wait for that, it is tried
/// until it has arrived, each time with all that is known then.
/// </summary>
public sealed class ProblemReport(IDiagnosticsReporter reporter, Screens screens, Game game, RoutineScope routineScope, ProblemReportTexts texts) : IStartable
{
    private const string Late = "late-report";

    /// <summary>In seconds. A report is large, and a service in trouble needs its time.</summary>
    private const double BetweenTries = 300;

    /// <summary>Later the log hardly tells of the problem any more.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromDays(30);

    private Outbox<AgreedReport> outbox = null!;

    /// <summary>A report has arrived. A user who has waited for it has been told.</summary>
    public event Action? ReportSent;

    /// <summary>A report says who is signed in. That may be nobody any more, but it is never somebody else.</summary>
    public void Start()
    {
        outbox = new Outbox<AgreedReport>("unsentReports.json", Deliver, game, routineScope,
            one => one.Account.Length == 0 || screens.News.Account() is var account && (account.Length == 0 || account == one.Account));
        outbox.Refused += Apologise;
        _ = routineScope.Run(async () =>
        {
            for (; ; await RealSeconds(BetweenTries)) outbox.Send();
        });
    }

    /// <param name="message">Where it comes from.</param>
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
                    // A part of it may arrive at once.
                    pendingOperation.Commit();
                    var report = new AgreedReport { Account = screens.News.Account(), Message = message, Time = game.Calendar.UnixMilliseconds };
                    await outbox.Deliver(report, pendingOperation);
                }
                catch (Exception exception) when (exception is DiagnosticsReporterException or IOException or UnauthorizedAccessException)
                {
                    game.Log.Warn($"A report did not arrive: {exception.Message}");
                    failure = exception;
                }
            },
        };
        if (!await screens.Ask(question)) return;
        await screens.Ask(Tell(failure));
        if (failure is null) ReportSent.Raise();
    }

    /// <summary>Gives what waits for an account to its heir, since it is gone. Without one, it goes with whoever comes next.</summary>
    public void Reassign(string account, string heir) => outbox.Change(one => one.Account == account, one => one.Account = heir);

    private async Task Deliver(AgreedReport report)
    {
        var now = game.Calendar.UnixMilliseconds;
        try
        {
            await reporter.Report(report.Message);
        }
        catch (DiagnosticsReporterException) when (now - report.Time > LongestWait.TotalMilliseconds)
        {
            Apologise(report);
            return;
        }
        screens.News.Forget(Late, account: report.Account);
        if (!outbox.IsAwaited(report)) ReportSent.Raise();
        // It holds all that those would tell who have waited beside it.
        outbox.Forget(one => one.Account == report.Account && one.Time <= now);
    }

    private void Apologise(AgreedReport report) => screens.News.Add(Late, account: report.Account);

    private Question Tell(Exception? failure) => failure switch
    {
        null => new Question(texts.Sent) { Title = texts.SentTitle, Yes = texts.Ok },
        DiagnosticsReporterNetworkException => new Question(ServiceFaults.Of(failure) == ServiceFault.NoAnswer ? LoginDialogs.MessageOf(failure) : texts.NoConnection)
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
        /// <summary>Who was signed in; empty when nobody was.</summary>
        [Stored("account")] public string Account { get; set; } = "";

        [Stored("message")] public string Message { get; set; } = "";

        /// <summary>When the user has agreed, in milliseconds since 1970.</summary>
        [Stored("time")] public long Time { get; set; }
    }
}
