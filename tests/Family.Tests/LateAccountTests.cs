using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A child who has played before its family had an account is there once, and has all that it found.</summary>
public sealed class LateAccountTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private Switches Switches => fixture.Services.Switches;

    public void Dispose() => fixture.Mend();

    /// <summary>A slow server takes it in only when it is already in the story.</summary>
    [Fact]
    public void WhoeverBeginsToPlayOnTheWayIntoTheAccountIsThereOnce()
    {
        using var computer = new FamilyComputer(fixture.Services);
        Switches.Trouble = Trouble.Down;
        computer.Restart();
        computer.PlayADay(crowns: 4);
        fixture.Mend();
        computer.Game.Load(nameof(WhoPlays));
        computer.Game.Play(() => computer.Login.CreateStubUser());
        (Switches.Trouble, Switches.Only, Switches.Delay, Switches.Clock) = (Trouble.Slow, "/family", TimeSpan.FromSeconds(10), computer.Calendar);
        computer.Calendar.CountsFrames = true;
        Task? joining = null;
        computer.Game.Do(() =>
        {
            joining = computer.Services.Get<LonelyChildren>().JoinAccount();
            _ = computer.Services.Get<FamilyNavigator>().Play(computer.Children.Single().Id);
        });
        computer.Await(() => joining!.IsCompleted && computer.Scene != nameof(WhoPlays), "the account");
        Assert.Single(computer.Children);
        computer.Meet(Trouble.None, Switches);
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal(computer.Login.CurrentUserId, Assert.Single(computer.Children).Account);
        Assert.Single(fixture.ChildrenOf(computer.Login.CurrentUserId));
        Assert.Equal(4, computer.Progress.Status.Crowns);
    }

    /// <summary>Its progress was there, but it had not left its old place.</summary>
    [Fact]
    public void WhoeverWasOnTheWayIntoTheAccountWhenTheGameEndedIsThereOnce()
    {
        using var computer = new FamilyComputer(fixture.Services);
        Switches.Trouble = Trouble.Down;
        computer.Restart();
        computer.PlayADay(crowns: 4);
        var alone = computer.Children.Single();
        var path = StorageUtility.GetProfileSavePath(alone.Id);
        computer.Game.Load(nameof(WhoPlays));
        var file = computer.Game.Game.Data.Read(path)!;
        fixture.Mend();
        computer.Game.Play(() => computer.Login.CreateStubUser());
        computer.Game.Play(() => computer.Services.Get<LonelyChildren>().JoinAccount());
        var joined = Assert.Single(computer.Children).Id;
        Assert.NotEqual(alone.Id, joined);
        computer.Game.Do(() =>
        {
            computer.Game.Game.Data.WriteSoon(path, file);
            computer.Children.Add(alone);
        });
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal((joined, 4), (Assert.Single(computer.Children).Id, computer.Progress.Status.Crowns));
        Assert.Single(fixture.ChildrenOf(computer.Login.CurrentUserId));
    }
}
