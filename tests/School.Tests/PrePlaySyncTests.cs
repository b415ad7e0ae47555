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
}
