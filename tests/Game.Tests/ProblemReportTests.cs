using System.Globalization;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>A user agrees to send a problem report, and closes the game before the service has answered.</summary>
public sealed class ProblemReportTests
{
    /// <summary>The starts are sixteen days apart. Other users of the computer have not agreed to send anything.</summary>
    /// <param name="starts">The account that is signed in at each start, and the status code of the service.</param>
    /// <param name="arrived">The start at which the report arrives, or null.</param>
    /// <param name="told">The start at which an adult is notified that the report can't be delivered, or null.</param>
    [Theory]
    [InlineData("Lind 200, Lind 200", 0, null)]
    [InlineData("Moe 200, Lind 200, Moe 200", 1, null)]
    [InlineData("Moe 200, nobody 200, Lind 200", 1, null)]
    [InlineData("Lind 503, Lind 200, Lind 200", 1, null)]
    [InlineData("Lind 413, Lind 200", null, 0)]
    [InlineData("Moe 413, Lind 413, Moe 200", null, 1)]
    [InlineData("Lind 503, Lind 503, Lind 200", null, 1)]
    public void ProblemReport_is_resent_until_it_arrives_or_is_given_up(string starts, int? arrived, int? told)
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        var testTimeProvider = new TestTimeProvider();
        using (var game = Start("Lind", new Reporter(0)))
        {
            // An impatient user sends the report twice. Only one may arrive.
            for (var i = 0; i < 2; i++)
            {
                game.RunOnMainThread(() => _ = game.Game.Services.Get<ProblemReport>().Send("It is stuck"));
                game.Wait(1);
                game.Tap("Pebblecap.Yes");
                game.Wait(6);
                game.Press(Key.Escape);
                game.Wait(1);
            }
        }
        var seen = starts.Split(", ").Select(start => start.Split(' ')).Select(start =>
        {
            testTimeProvider.Advance(TimeSpan.FromDays(16));
            var reporter = new Reporter(int.Parse(start[1], CultureInfo.InvariantCulture));
            using var game = Start(start[0], reporter);
            game.Wait(1);
            game.RunOnMainThread(() => _ = game.Game.Services.Get<Screens>().Notices.ShowAll(game.Game.Services.Get<Screens>()));
            game.Wait(1);
            var isTold = game.Game.Scenes.All<Label>().Any(label => label.Text == "The last report did not arrive.");
            if (isTold) game.Tap("Pebblecap.Ok");
            game.Wait(1);
            return (reporter.Arrived, isTold);
        }).ToArray();
        Assert.Equal(starts.Split(", ").Select((_, start) => (start == arrived ? 1 : 0, start == told)), seen);
        Directory.Delete(folder, true);

        TestGame Start(string account, Reporter reporter)
        {
            var game = new TestGame(folder, [], [AllContent.Install, game =>
            {
                game.Services.Get<Screens>().Notices.Account = () => account == "nobody" ? "" : account;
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
            }], testTimeProvider);
            game.Load(nameof(Title));
            return game;
        }
    }

    /// <param name="status">The status code of the service; 0 if it does not answer.</param>
    private sealed class Reporter(int status) : IDiagnosticsReporter
    {
        public int Arrived { get; private set; }

        public async Task Report(string message, CancellationToken token = default, IProgress<float>? progress = null)
        {
            await Until(() => status > 0, token);
            if (status != 200) throw new DiagnosticsReporterException("No.", status, new WebRequestException(WebFailure.Protocol, status, "No."));
            Arrived++;
        }
    }
}
