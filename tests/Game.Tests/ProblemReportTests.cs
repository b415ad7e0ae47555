using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>A user agrees to send a problem report, and does not wait for the slow service.</summary>
public sealed class ProblemReportTests
{
    [Theory]
    [InlineData(200, false)]
    [InlineData(503, true)]
    public void Late_failure_of_problem_report_is_told_to_next_adult(int status, bool isTold)
    {
        var reporter = new Reporter();
        using var game = new TestGame(null, [], [AllContent.Install, game =>
        {
            game.Services.Bind<IDiagnosticsReporter>().From(reporter);
            game.Services.Bind<ProblemReport>().With(new ProblemReportTexts
            {
                Title = "",
                Question = "",
                Yes = "Pebblecap.Yes",
                No = "Pebblecap.No",
                Ok = "Pebblecap.Ok",
                Sent = "",
                FailureTitle = "",
                NoConnection = "",
                Failure = "",
            });
        }]);
        game.Load(nameof(Title));
        game.RunOnMainThread(() => _ = game.Game.Services.Get<ProblemReport>().Send("It is stuck"));
        game.Wait(1);
        game.Tap("Pebblecap.Yes");
        game.Wait(6);
        game.Press(Key.Escape);
        reporter.Status = status;
        game.Wait(1);
        game.RunOnMainThread(() => _ = game.Game.Services.Get<Screens>().Notices.ShowAll(game.Game.Services.Get<Screens>()));
        game.Wait(1);
        Assert.Equal(isTold, game.Game.Scenes.All<Label>().Any(label => label.Text == "The last report did not arrive."));
    }

    private sealed class Reporter : IDiagnosticsReporter
    {
        /// <summary>The status code of the service; 0 as long as it does not answer.</summary>
        public int Status { get; set; }

        public async Task Report(string message, CancellationToken token = default, IProgress<float>? progress = null)
        {
            await Until(() => Status > 0, token);
            if (Status != 200) throw new DiagnosticsReporterException("No.", Status, new WebRequestException(WebFailure.Protocol, Status, "No."));
        }
    }
}
