using System.Text.Json.Nodes;
using Pawnhollow.Core;
using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Whatever the services respond, the family can play, no progress is lost, and only data that has arrived counts as sent.
/// </summary>
[SlowTest]
public sealed class ServerFaultTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    public static TheoryData<FaultMode> Answers { get; } = new(Enum.GetValues<FaultMode>().Except([FaultMode.None, FaultMode.Slow]));

    private IEnumerable<ReceivedMessage> Messages => fixture.Services.Received.Messages;

    [Theory]
    [MemberData(nameof(Answers))]
    public void Progress_and_milestones_survive_every_server_fault(FaultMode answer)
    {
        using var home = new FamilyTestDevice(fixture.Services) { HasPlayerTimeouts = true };
        home.LogIn("Eva Lind");
        var children = home.Children.Select(child => child.Id).ToArray();
        home.SelectProfile(children[0]);
        var before = Messages.Count();

        fixture.Services.FaultInjection.FaultMode = answer;
        home.TestTimeProvider.FollowsGameTime = true;
        home.Game.RunOnMainThread(() => home.Services.Get<IMilestoneEvents>().TriggerMilestoneEvent($"{answer}"));
        if (!AcceptsSentData(answer))
        {
            Assert.ThrowsAny<ServiceException>(() =>
                home.Game.RunToEnd(() => home.Services.Get<ISyncProfileManager>().SynchronizedDelete(home.Children.Last())));
            Assert.ThrowsAny<ServiceException>(() => home.Game.RunToEnd(() => home.Services.Get<IDiagnosticsReporter>().Report("It is stuck")));
            Assert.ThrowsAny<ServiceException>(() =>
                home.Game.RunToEnd(() => home.Services.Get<IFeedbackMessageSender>().SendMessage([new("review", "More crabs!")], "review")));
        }
        home.ExpireLogin();
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Play(home, status => status.PlayTime = PlayTimeFor(answer));
        home.Game.ExpectNoFailures();

        fixture.ResetFaults();
        if (answer != FaultMode.MissingItems) Assert.Equal(before, Messages.Count());
        home.HasPlayerTimeouts = home.TestTimeProvider.FollowsGameTime = false;
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Assert.Equal(children, home.Children.Select(one => one.Id));
        home.WaitUntil(() => home.Services.Get<TivoroEventManager>().UnsentEvents.Count == 0, "the milestone on its way");
        if (!AcceptsSentData(answer))
        {
            var last = JsonNode.Parse(Messages.Last(one => one.Service == "Milestone").Text)!;
            Assert.Equal($"{answer}", (string?)last["event_properties"]!["milestone_name"]);
        }
        Play(home, status => Assert.Equal(PlayTimeFor(answer), status.PlayTime));
        home.Game.ExpectNoFailures();
    }

    /// <summary>There is no account yet, and the first child needs none.</summary>
    [Fact]
    public void First_start_without_servers_logs_no_errors()
    {
        using var home = new FamilyTestDevice(fixture.Services) { HasPlayerTimeouts = true };
        fixture.Services.FaultInjection.FaultMode = FaultMode.ServerError;
        home.Restart();
        home.BeginToPlay();
        home.Game.ExpectNoFailures();
    }

    /// <summary>
    /// Returns true if a request that sends data succeeds. Only the status matters for it, not the content of the response.
    /// </summary>
    private static bool AcceptsSentData(FaultMode answer) =>
        answer is FaultMode.TooManyItems or FaultMode.TooLongText or FaultMode.TooDeepNesting or FaultMode.WrongType or FaultMode.Truncated
        or FaultMode.MissingItems;

    private static int PlayTimeFor(FaultMode answer) => 10_000 + (int)answer;

    private static void Play(FamilyTestDevice device, Action<ProfileStatus> play) => device.Game.RunOnMainThread(() =>
        device.Services.Get<ProfileFiles>().Use(device.Children.Current!, file => file.Progress.Change(play)));
}
