using System.Globalization;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>A user has agreed to tell of a problem, and closes the window before anybody has answered.</summary>
public sealed class ProblemReportTests
{
    /// <summary>Between two starts lie sixteen days. Others share the computer, and have not agreed to anything.</summary>
    /// <param name="starts">Who is signed in, and what the service answers then.</param>
    /// <param name="arrived">At which of these starts it arrives.</param>
    /// <param name="told">At which of them a grown-up hears that it never will.</param>
    [Theory]
    [InlineData("Lind 200, Lind 200", 0, null)]
    [InlineData("Moe 200, Lind 200, Moe 200", 1, null)]
    [InlineData("Moe 200, nobody 200, Lind 200", 1, null)]
    [InlineData("Lind 503, Lind 200, Lind 200", 1, null)]
    [InlineData("Lind 413, Lind 200", null, 0)]
    [InlineData("Moe 413, Lind 413, Moe 200", null, 1)]
    [InlineData("Lind 503, Lind 503, Lind 200", null, 1)]
    public void ItIsSentUntilItHasArrivedOrIsHopeless(string starts, int? arrived, int? told)
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        var testTimeProvider = new TestTimeProvider();
        using (var game = Start("Lind", new Reporter(0)))
        {
            // Twice, since he is impatient. One report tells all.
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
            game.RunOnMainThread(() => _ = game.Game.Services.Get<Screens>().News.Tell(game.Game.Services.Get<Screens>()));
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
                game.Services.Get<Screens>().News.Account = () => account == "nobody" ? "" : account;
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

    /// <param name="status">What the service answers; 0 when it keeps silent.</param>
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
