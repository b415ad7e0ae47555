using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>At school too, progress from other computers is loaded before any scene in which a pupil plays.</summary>
public sealed class PrePlaySyncTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void PrePlaySync_runs_before_every_scene_with_play()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Mia");
        device.WaitFor("this is me");
        device.Tap("octopus");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        device.Game.Load("Login");
        device.WaitFor("play");
        var synchronizer = device.Services.Get<ProfileSynchronizerManager>().GetOrCreate(device.Children.Current!);
        device.Game.WaitForExternal(() => !synchronizer.IsSynchronizing);
        Assert.Equal([nameof(Login), nameof(MainMenu), nameof(ProfileContext), "Title"],
            device.Game.Game.Content.Names<SceneTemplate>().ToArray().Where(scene => !Synchronizes(scene)).Order(StringComparer.Ordinal));

        bool Synchronizes(string scene)
        {
            var passing = Task.CompletedTask;
            device.Game.RunOnMainThread(() => passing = device.Services.Get<Scenes.ISceneRedirect>().Redirect(scene));
            var synchronizes = synchronizer.IsSynchronizing;
            device.Game.WaitForExternal(() => passing.IsCompleted);
            return synchronizes;
        }
    }

    /// <summary>
    /// The pupil has won crowns at another computer. Here it starts before the Wi-Fi is there, before an adult has passed its login page, or together
    /// with the whole school, which is too much for the cloud.
    /// </summary>
    [Theory]
    [InlineData("Ida", FaultMode.ConnectionDropped)]
    [InlineData("Noah", FaultMode.TooManyRequests)]
    [InlineData("Åse", FaultMode.LoginPortal)]
    public void Better_save_is_loaded_soon_after_start_without_cloud(string name, FaultMode faultMode)
    {
        using var here = Play(name);
        here.Game.Wait(20);
        here.Restart();
        here.WaitFor("play");
        using (var other = Play(name))
        {
            other.Game.RunOnMainThread(() => InventoryOf(other).AddItem(Crown(other), 9));
            other.Game.Wait(20);
        }
        fixture.Services.FaultInjection.FaultMode = faultMode;
        here.Restart();
        here.Tap("play");
        here.WaitForScene("BeachChapter");
        Assert.Equal(0, InventoryOf(here).Count(Crown(here)));
        fixture.ResetFaults();
        here.Game.Wait(60);
        here.WaitForScene("BeachChapter");
        Assert.Equal(9, InventoryOf(here).Count(Crown(here)));

        static Item Crown(SchoolTestDevice device) => device.Game.Game.Content.Get<Item>("crown");
        static Inventory InventoryOf(SchoolTestDevice device) => device.Game.Game.Scenes.Active!.Services.Get<InventorySystem>().Inventory;
    }

    private SchoolTestDevice Play(string name)
    {
        var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, name);
        device.Game.WaitForExternal(() => device.Game.Game.Input.Find("this is me") is not null || device.Scene != nameof(Login));
        if (device.Scene == nameof(Login)) device.Tap("this is me");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        device.Game.Load("BeachChapter");
        return device;
    }
}
