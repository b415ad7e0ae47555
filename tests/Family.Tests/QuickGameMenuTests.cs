using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A window that comes back asks who plays, because another child may be at the computer now.</summary>
public sealed class QuickGameMenuTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    /// <summary>Two friends play together, so their match does not belong to one child.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Window_asks_who_plays_only_in_match_against_rival(bool isFriend)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.SelectProfile("child-nora");
        var match = device.Game.Load("Versus").Services.Get<MultiplayerController>();
        if (isFriend) device.Tap("friend");
        device.Tap("start");
        device.Game.Until(() => match.IsPlaying);
        // As after a parent has added a sibling on another computer.
        device.Game.RunOnMainThread(device.Services.Get<Players>().Forget);
        device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(true));
        device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(false));
        device.Game.Wait(2);
        device.Game.SavePicture($"services/match-{(isFriend ? "friend" : "rival")}");
        Assert.Equal(isFriend, device.Game.Game.Input.Find("child child-nora") is null);
        if (!isFriend) device.Tap("child child-nora");
        device.Game.Wait(1);
        Assert.True(match.IsPlaying);
        Assert.Equal("Versus", device.Scene);
        Assert.Equal(isFriend, device.Services.Get<Players>().MustChoose());
    }

    /// <summary>Emil taps his face while the account tells that he was deleted on another computer.</summary>
    [Fact]
    public void Removed_child_does_not_continue_game_of_sibling()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.SelectProfile("child-nora");
        device.Game.Load("BeachChapter");
        device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(true));
        device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(false));
        device.WaitFor("child child-emil");
        device.Game.TapUnhurried("child child-emil");
        device.Game.RunOnMainThread(() => device.Services.Get<ProfileArchive>().ArchiveMissing(device.Children.Get("child-emil")!));
        device.Game.Wait(3);
        Assert.NotNull(device.Game.Game.Input.Find("child child-nora"));
        Assert.Null(device.Game.Game.Input.Find("child child-emil"));
        device.Tap("child child-nora");
        device.WaitUntil(() => device.Services.Get<Screens>().Open.Count == 0, "the game of Nora");
    }
}
