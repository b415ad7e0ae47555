using Pawnhollow.Family;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>What a parent sees of two profiles with the same name and avatar.</summary>
public sealed class DuplicateProfileTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    /// <summary>The account has an Emil with the same avatar already, who has not played.</summary>
    [Fact]
    public void Parent_is_told_of_duplicates_and_can_tell_them_apart()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession(crowns: 5);
        var child = device.Children.Single();
        device.Game.RunToEnd(() => device.Services.Get<FamilyProfileEditor>().Change(child, new ProfileInput("Emil", 5, "")));
        device.Game.RunOnMainThread(() => device.Services.Get<FamilyProfileEditor>().SetAvatar(child, "astronaut"));
        device.BrowserDriver.Name = "Eva Lind";
        device.Tap("parents");
        device.PassGate();
        device.Tap("login");
        device.Tap("Login.TakeAlong.Yes");
        device.WaitFor("Pebblecap.Ok");
        device.Game.Wait(1);
        device.Game.SavePicture("duplicates-told");
        Assert.Contains(device.Game.Game.Scenes.All<Label>(), label => label.Text == "Emil 2");
        device.Tap("Pebblecap.Ok");
        device.WaitForScene(nameof(WhoPlays));
        device.Game.Wait(2);
        device.Game.SavePicture("duplicates-who");
        device.Game.Load("Title");
        device.OpenSettings();
        device.Tap("my-kids");
        device.Tap("child " + device.Children.Single(one => one.Nickname == "Emil").Id);
        device.Tap("ProfileDeletion.Delete");
        device.WaitFor("delete-profile");
        device.Game.Wait(1);
        device.Game.SavePicture("duplicates-delete");
        Assert.Contains(device.Game.Game.Scenes.All<Label>(), label => label.Text == "Crowns in this game: 5");
    }

    /// <summary>A profile without an avatar is shown as an astronaut.</summary>
    [Fact]
    public void New_avatar_differs_from_default_picture_of_sibling() =>
        Assert.All(Enumerable.Range(0, 10), seed =>
            Assert.Equal("chicken", Avatars.Choose(new RandomNumbers(seed), ["", .. Avatars.Names.Except(["astronaut", "chicken"])])));
}
