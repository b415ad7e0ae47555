using System.Text.Json.Nodes;
using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Each milestone is sent to the service once and in order, whatever fails in between.</summary>
public sealed class MilestoneTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private const string Queue = "queuedTivoroEvents.qa.json";

    private FaultInjection FaultInjection => fixture.Services.FaultInjection;

    [Fact]
    public void Milestone_contains_user_profile_and_app()
    {
        using var device = Play();
        device.Game.RunOnMainThread(() => device.Services.Get<IMilestoneEvents>().TriggerMilestoneEvent("Crown 2"));
        device.WaitUntil(() => ReceivedBy(device).Length == 1, "a milestone");
        var child = Assert.Single(device.Children);
        Assert.Equal(
            $$$"""{"event_type":"Milestone Reached","user_id":"{{{device.Login.CurrentUserId}}}","user_properties":{},"event_properties":"""
            + $$$"""{"profile_id":"{{{child.IdInAccount}}}","app_name":"com.pawnhollow.game","milestone_name":"Crown 2","player_name":"{{{child.Nickname}}}","app_version":"0.1.0"}}""",
            Messages.Last());
    }

    [Fact]
    public void Crowns_and_finished_chapters_send_milestones()
    {
        using var device = Play();
        var scene = device.Game.Load("BeachChapter");
        device.Game.RunOnMainThread(() => scene.Services.Get<InventorySystem>().Inventory.AddItem(device.Game.Game.Content.Get<Item>("crown"), 1));
        var world = scene.Find<WorldContext>()!;
        for (var time = 0; time < 2; time++)
        {
            device.Game.RunOnMainThread(() =>
            {
                world.FinishWorld();
                scene.Services.Get<ChessAnalyticsManager>().NotifyWorldEnd(world);
            });
        }
        device.WaitUntil(() => ReceivedBy(device).Length == 2, "two milestones");
        Assert.Equal(["Crown 1", "Complete Pawnhollow0"], ReceivedBy(device));
    }

    /// <summary>Each start meets another server failure.</summary>
    [Fact]
    public void Offline_milestones_are_sent_once_in_order()
    {
        using var device = Play();
        var reached = new List<string>();
        foreach (var faultMode in new[] { FaultMode.ConnectionDropped, FaultMode.Unauthorized, FaultMode.TooManyRequests, FaultMode.ServerError,
            FaultMode.Slow })
        {
            FaultInjection.FaultMode = faultMode;
            device.HasPlayerTimeouts = true;
            device.Restart();
            device.WaitForScene("Title");
            for (var number = 1; number <= 2; number++) TriggerMilestone(device, reached, $"{faultMode} {number}");
        }
        Assert.Empty(ReceivedBy(device));
        fixture.ResetFaults();
        device.Restart();
        device.WaitUntil(() => !UnsentOf(device).Any(), "all milestones sent");
        TriggerMilestone(device, reached, "at last");
        device.WaitUntil(() => !UnsentOf(device).Any(), "the last one sent");
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal(reached, ReceivedBy(device));
        // Nothing is left to send: the list is empty, or missing if the game ended before writing it.
        var left = Path.Combine(device.Game.Folder, Queue);
        Assert.Equal("[]", File.Exists(left) ? File.ReadAllText(left) : "[]");
    }

    [Fact]
    public void Milestones_before_damage_in_queue_file_are_sent()
    {
        using var device = Play();
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (FaultMode.ConnectionDropped, "/milestones");
        var reached = new List<string>();
        TriggerMilestone(device, reached, "a");
        TriggerMilestone(device, reached, "b");
        device.Restart(() =>
        {
            var file = Path.Combine(device.Game.Folder, Queue);
            File.WriteAllText(file, File.ReadAllText(file)[..^30]);
            fixture.ResetFaults();
        });
        device.WaitUntil(() => ReceivedBy(device).Length == 1, "the first milestone");
        TriggerMilestone(device, reached, "c");
        device.WaitUntil(() => ReceivedBy(device).Length == 2, "the third milestone");
        Assert.Equal(["a", "c"], ReceivedBy(device));
        Assert.True(File.Exists(Path.Combine(device.Game.Folder, $"{Queue}.unreadable-1")));
    }

    [Fact]
    public void Milestones_survive_full_disk_without_duplicates()
    {
        using var device = Play();
        var file = Path.Combine(device.Game.Folder, Queue);
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (FaultMode.ConnectionDropped, "/milestones");
        var reached = new List<string>();
        // A folder in place of the temporary file makes writing fail, like a full disk.
        Directory.CreateDirectory(file + ".new");
        TriggerMilestone(device, reached, "on a full disk");
        device.Game.Wait(1);
        Directory.Delete(file + ".new");
        device.Game.WaitForExternal(() => File.Exists(file));
        Directory.CreateDirectory(file + ".new");
        fixture.ResetFaults();
        TriggerMilestone(device, reached, "and another one");
        device.WaitUntil(() => !UnsentOf(device).Any(), "both sent");
        device.Restart(() => Directory.Delete(file + ".new"));
        device.WaitForScene("Title");
        Assert.Equal(reached, ReceivedBy(device));
    }

    /// <summary>At the end, the game waits briefly for running requests, so that they are not sent again.</summary>
    [Fact]
    public void Milestones_are_not_sent_twice_when_game_closes()
    {
        using var device = Play();
        (FaultInjection.FaultMode, FaultInjection.PathFilter, FaultInjection.Delay) = (FaultMode.Slow, "/milestones", TimeSpan.FromSeconds(0.2));
        var reached = new List<string>();
        TriggerMilestone(device, reached, "while the window closes");
        TriggerMilestone(device, reached, "behind it");
        device.Game.Game.ShutdownTimeout = 60;
        device.Restart(fixture.ResetFaults);
        device.WaitUntil(() => !UnsentOf(device).Any(), "all milestones sent");
        Assert.Equal(reached, ReceivedBy(device));
    }

    /// <summary>A parent logs out while the service does not respond, another one logs in, and then the first one again.</summary>
    [Fact]
    public void Milestones_are_sent_only_with_login_of_their_account()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.SelectProfile("child-nora");
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (FaultMode.ConnectionDropped, "/milestones");
        TriggerMilestone(device, [], "Nora's crown");
        device.BrowserDriver.Name = "Anna Home";
        device.LogOut();
        fixture.ResetFaults();
        device.Tap("Account.Create");
        device.WaitForScene("Title");
        device.Tap("play");
        device.WaitForScene("OpeningFilm");
        TriggerMilestone(device, [], "the crown of Anna's child");
        device.WaitUntil(() => ReceivedBy(device).Length == 1 && UnsentOf(device).Count == 1, "Anna's child");
        Assert.Equal("child-nora", Assert.Single(UnsentOf(device)).EventProperties["profile_id"]);
        device.BrowserDriver.Name = "Eva Lind";
        device.Game.Load("Title");
        device.LogOut();
        device.Tap("login");
        device.WaitUntil(() => !UnsentOf(device).Any(), "Nora's crown");
        Assert.Equal(["Nora's crown"], ReceivedBy(device));
    }

    /// <summary>The service does not know the local id of a child without an account.</summary>
    [Fact]
    public void Milestone_of_child_without_account_waits_for_account()
    {
        using var device = new FamilyTestDevice(fixture.Services) { HasPlayerTimeouts = true };
        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        device.Restart();
        device.BeginToPlay();
        device.Earn(1);
        TriggerMilestone(device, [], "a first crown");
        device.HasPlayerTimeouts = false;
        device.Restart(fixture.ResetFaults);
        device.WaitUntil(() => ReceivedBy(device).Length == 1, "the milestone");
        Assert.Equal(device.Children.Single().IdInAccount, (string?)JsonNode.Parse(Messages.Last())!["event_properties"]!["profile_id"]);
    }

    /// <summary>The child's name must be removed from the queue too.</summary>
    [Fact]
    public void Milestones_of_deleted_child_are_discarded()
    {
        using var device = Play();
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (FaultMode.ConnectionDropped, "/milestones");
        TriggerMilestone(device, [], "a crown");
        device.Game.Load("WhoPlays");
        device.Game.RunToEnd(() => device.Services.Get<FamilyProfileEditor>().Delete(device.Children.Single()));
        Assert.Empty(UnsentOf(device));
    }

    private IEnumerable<string> Messages => fixture.Services.Received.Messages.Where(one => one.Service == "Milestone").Select(one => one.Text);

    private FamilyTestDevice Play()
    {
        var device = new FamilyTestDevice(fixture.Services);
        device.BeginToPlay();
        return device;
    }

    private static IReadOnlyCollection<TivoroUserEvent> UnsentOf(FamilyTestDevice device) => device.Services.Get<TivoroEventManager>().UnsentEvents;

    private static void TriggerMilestone(FamilyTestDevice device, List<string> reached, string milestone)
    {
        reached.Add(milestone);
        device.Game.RunOnMainThread(() => device.Services.Get<IMilestoneEvents>().TriggerMilestoneEvent(milestone));
        device.Game.Step(3);
    }

    private string[] ReceivedBy(FamilyTestDevice device) => [.. Messages.Select(text => JsonNode.Parse(text)!)
        .Where(one => (string?)one["user_id"] == device.Login.CurrentUserId).Select(one => (string)one["event_properties"]!["milestone_name"]!)];
}
