using System.Text.Json.Nodes;
using Pawnhollow.Core;
using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Whatever all services answer to whatever they are asked, the family plays, nothing counts as sent that has not arrived, and nothing is lost.
/// </summary>
[TakesLong]
public sealed class BadAnswerTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public static TheoryData<Trouble> Answers { get; } = new(Enum.GetValues<Trouble>().Except([Trouble.None, Trouble.Slow]));

    private IEnumerable<ReceivedMessage> Messages => fixture.Services.Received.Messages;

    public void Dispose() => fixture.Mend();

    [Theory]
    [MemberData(nameof(Answers))]
    public void AFamilyPlaysOnAndAllThatItHasDoneArrivesLater(Trouble answer)
    {
        using var home = new FamilyComputer(fixture.Services) { IsInHurry = true };
        home.LogIn("Eva Lind");
        var children = home.Children.Select(child => child.Id).ToArray();
        home.LetPlay(children[0]);
        var before = Messages.Count();

        fixture.Services.Switches.Trouble = answer;
        home.Calendar.CountsFrames = true;
        home.Game.Do(() => home.Services.Get<IMilestoneEvents>().TriggerMilestoneEvent($"{answer}"));
        if (!SaysYes(answer))
        {
            Assert.ThrowsAny<ServiceException>(() => home.Game.Play(() => home.Services.Get<ISyncProfileManager>().SynchronizedDelete(home.Children.Last())));
            Assert.ThrowsAny<ServiceException>(() => home.Game.Play(() => home.Services.Get<IDiagnosticsReporter>().Report("It is stuck")));
            Assert.ThrowsAny<ServiceException>(() => home.Game.Play(() => home.Services.Get<IFeedbackMessageSender>().SendMessage([new("review", "More crabs!")], "review")));
        }
        home.EndToken();
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Play(home, status => status.PlayTime = TimeOf(answer));
        home.Game.ExpectNoFailures();

        fixture.Mend();
        if (answer != Trouble.Gaps) Assert.Equal(before, Messages.Count());
        home.IsInHurry = home.Calendar.CountsFrames = false;
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Assert.Equal(children, home.Children.Select(one => one.Id));
        home.Await(() => home.Services.Get<TivoroEventManager>().UnsentEvents.Count == 0, "the milestone on its way");
        if (!SaysYes(answer))
        {
            var last = JsonNode.Parse(Messages.Last(one => one.Service == "Milestone").Text)!;
            Assert.Equal($"{answer}", (string?)last["event_properties"]!["milestone_name"]);
        }
        Play(home, status => Assert.Equal(TimeOf(answer), status.PlayTime));
        home.Game.ExpectNoFailures();
    }

    /// <summary>Nobody has an account yet, and the first child needs none.</summary>
    [Fact]
    public void AFirstStartWithoutServersIsNoFailure()
    {
        using var home = new FamilyComputer(fixture.Services) { IsInHurry = true };
        fixture.Services.Switches.Trouble = Trouble.ServerError;
        home.Restart();
        home.BeginToPlay();
        home.Game.ExpectNoFailures();
    }

    /// <summary>Whoever sends something asks only whether it was taken, whatever else is said.</summary>
    private static bool SaysYes(Trouble answer) => answer is Trouble.Crowded or Trouble.Wordy or Trouble.Deep or Trouble.OtherKind or Trouble.Torn
        or Trouble.Gaps;

    private static int TimeOf(Trouble answer) => 10_000 + (int)answer;

    private static void Play(FamilyComputer computer, Action<ProfileStatus> play) => computer.Game.Do(() =>
        computer.Services.Get<ProfileFiles>().Use(computer.Children.Current!, file => file.Progress.Change(play)));
}
