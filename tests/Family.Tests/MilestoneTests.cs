using System.Text.Json.Nodes;
using Pawnhollow.Engine;
using Pawnhollow.Family;
using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>The family hears of each milestone once and in its order, whatever lies between.</summary>
public sealed class MilestoneTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private const string Queue = "queuedTivoroEvents.qa.json";

    private Switches Switches => fixture.Services.Switches;

    public void Dispose() => fixture.Mend();

    [Fact]
    public void AMilestoneNamesTheChildAndWhatItHasReached()
    {
        using var computer = Play();
        computer.Game.Do(() => computer.Services.Get<IMilestoneEvents>().TriggerMilestoneEvent("Crown 2"));
        computer.Await(() => Told(computer).Length == 1, "a milestone");
        var child = Assert.Single(computer.Children);
        Assert.Equal(
            $$$"""{"event_type":"Milestone Reached","user_id":"{{{computer.Login.CurrentUserId}}}","user_properties":{},"event_properties":"""
            + $$$"""{"profile_id":"{{{child.Id}}}","app_name":"com.pawnhollow.game","milestone_name":"Crown 2","player_name":"{{{child.Nickname}}}","app_version":"0.1.0"}}""",
            Messages.Last());
    }

    [Fact]
    public void CrownsAndFinishedChaptersAreMilestones()
    {
        using var computer = Play();
        var scene = computer.Game.Load("BeachChapter");
        computer.Game.Do(() => scene.Services.Get<InventorySystem>().Inventory.AddItem(computer.Game.Game.Content.Get<Item>("crown"), 1));
        var world = scene.Find<WorldContext>()!;
        for (var time = 0; time < 2; time++)
        {
            computer.Game.Do(() =>
            {
                world.FinishWorld();
                scene.Services.Get<ILevelAnalytics>().NotifyWorldEnd(world);
            });
        }
        computer.Await(() => Told(computer).Length == 2, "two milestones");
        Assert.Equal(["Crown 1", "Complete Pawnhollow0"], Told(computer));
    }

    /// <summary>A week in which the servers find ever new ways not to answer.</summary>
    [Fact]
    public void MilestonesOfDaysWithoutServersArriveOnceAndInOrder()
    {
        using var computer = Play();
        var reached = new List<string>();
        foreach (var trouble in new[] { Trouble.Down, Trouble.Unauthorized, Trouble.TooManyRequests, Trouble.ServerError, Trouble.Slow })
        {
            Switches.Trouble = trouble;
            computer.IsInHurry = true;
            computer.Restart();
            computer.WaitForScene("Title");
            for (var number = 1; number <= 2; number++) Reach(computer, reached, $"{trouble} {number}");
        }
        Assert.Empty(Told(computer));
        fixture.Mend();
        computer.Restart();
        computer.Await(() => !Waiting(computer).Any(), "all milestones sent");
        Reach(computer, reached, "at last");
        computer.Await(() => !Waiting(computer).Any(), "the last one sent");
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal(reached, Told(computer));
        // Nothing is left for the next start: the list is empty, or gone if the game ended before that was written.
        var left = Path.Combine(computer.Game.Folder, Queue);
        Assert.Equal("[]", File.Exists(left) ? File.ReadAllText(left) : "[]");
    }

    [Fact]
    public void WhatStandsBeforeTheDamageInAFileStillArrives()
    {
        using var computer = Play();
        (Switches.Trouble, Switches.Only) = (Trouble.Down, "/milestones");
        var reached = new List<string>();
        Reach(computer, reached, "a");
        Reach(computer, reached, "b");
        computer.Restart(() =>
        {
            var file = Path.Combine(computer.Game.Folder, Queue);
            File.WriteAllText(file, File.ReadAllText(file)[..^30]);
            fixture.Mend();
        });
        computer.Await(() => Told(computer).Length == 1, "the first milestone");
        Reach(computer, reached, "c");
        computer.Await(() => Told(computer).Length == 2, "the third milestone");
        Assert.Equal(["a", "c"], Told(computer));
        Assert.True(File.Exists(Path.Combine(computer.Game.Folder, $"{Queue}.unreadable-1")));
    }

    [Fact]
    public void AFullDiskLosesNothingAndSendsNothingTwice()
    {
        using var computer = Play();
        var file = Path.Combine(computer.Game.Folder, Queue);
        (Switches.Trouble, Switches.Only) = (Trouble.Down, "/milestones");
        var reached = new List<string>();
        // Whoever can't make this file can't replace the other.
        Directory.CreateDirectory(file + ".new");
        Reach(computer, reached, "on a full disk");
        computer.Game.Wait(1);
        Directory.Delete(file + ".new");
        computer.Game.UntilOutside(() => File.Exists(file));
        Directory.CreateDirectory(file + ".new");
        fixture.Mend();
        Reach(computer, reached, "and another one");
        computer.Await(() => !Waiting(computer).Any(), "both sent");
        computer.Restart(() => Directory.Delete(file + ".new"));
        computer.WaitForScene("Title");
        Assert.Equal(reached, Told(computer));
    }

    /// <summary>The game waits a little for what is on its way by then, so that it is not sent again.</summary>
    [Fact]
    public void ClosingTheWindowSendsNothingTwice()
    {
        using var computer = Play();
        (Switches.Trouble, Switches.Only, Switches.Delay) = (Trouble.Slow, "/milestones", TimeSpan.FromSeconds(0.2));
        var reached = new List<string>();
        Reach(computer, reached, "while the window closes");
        Reach(computer, reached, "behind it");
        computer.Game.Game.PatienceAtEnd = 60;
        computer.Restart(fixture.Mend);
        computer.Await(() => !Waiting(computer).Any(), "all milestones sent");
        Assert.Equal(reached, Told(computer));
    }

    /// <summary>A parent logs out while the service keeps silent, another one comes, and the first one comes back.</summary>
    [Fact]
    public void AMilestoneIsToldOnlyWithTheLoginOfItsOwnAccount()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        computer.LetPlay("child-nora");
        (Switches.Trouble, Switches.Only) = (Trouble.Down, "/milestones");
        Reach(computer, [], "Nora's crown");
        computer.Visitor.Name = "Anna Home";
        computer.LogOut();
        fixture.Mend();
        computer.Tap("new-account");
        computer.WaitForScene("Title");
        Reach(computer, [], "the crown of Anna's child");
        computer.Await(() => Told(computer).Length == 1 && Waiting(computer).Count == 1, "Anna's child");
        Assert.Equal("child-nora", Assert.Single(Waiting(computer)).EventProperties["profile_id"]);
        computer.Visitor.Name = "Eva Lind";
        computer.LogOut();
        computer.Tap("login");
        computer.Await(() => !Waiting(computer).Any(), "Nora's crown");
        Assert.Equal(["Nora's crown"], Told(computer));
    }

    /// <summary>Nobody at the service knows a child by the id that it had on this computer alone.</summary>
    [Fact]
    public void TheFirstCrownOfAChildWithoutAnAccountIsToldOnceItHasOne()
    {
        using var computer = new FamilyComputer(fixture.Services) { IsInHurry = true };
        Switches.Trouble = Trouble.Down;
        computer.Restart();
        computer.BeginToPlay();
        Reach(computer, [], "a first crown");
        computer.IsInHurry = false;
        computer.Restart(fixture.Mend);
        computer.Await(() => Told(computer).Length == 1, "the milestone");
        Assert.Equal(computer.Children.Single().Id, (string?)JsonNode.Parse(Messages.Last())!["event_properties"]!["profile_id"]);
    }

    /// <summary>Its name is gone from the queue too.</summary>
    [Fact]
    public void WhatADeletedChildHasReachedIsNeverTold()
    {
        using var computer = Play();
        (Switches.Trouble, Switches.Only) = (Trouble.Down, "/milestones");
        Reach(computer, [], "a crown");
        computer.Game.Load("WhoPlays");
        computer.Game.Play(() => computer.Services.Get<ProfileCare>().Delete(computer.Children.Single()));
        Assert.Empty(Waiting(computer));
    }

    private IEnumerable<string> Messages => fixture.Services.Received.Messages.Where(one => one.Service == "Milestone").Select(one => one.Text);

    private FamilyComputer Play()
    {
        var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        return computer;
    }

    private static IReadOnlyCollection<TivoroUserEvent> Waiting(FamilyComputer computer) => computer.Services.Get<TivoroEventManager>().UnsentEvents;

    private static void Reach(FamilyComputer computer, List<string> reached, string milestone)
    {
        reached.Add(milestone);
        computer.Game.Do(() => computer.Services.Get<IMilestoneEvents>().TriggerMilestoneEvent(milestone));
        computer.Game.Step(3);
    }

    private string[] Told(FamilyComputer computer) => [.. Messages.Select(text => JsonNode.Parse(text)!)
        .Where(one => (string?)one["user_id"] == computer.Login.CurrentUserId).Select(one => (string)one["event_properties"]!["milestone_name"]!)];
}
