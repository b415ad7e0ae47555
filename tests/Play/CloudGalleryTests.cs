using Pawnhollow.Content;
using Pawnhollow.Galleries;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Two windows with the same parent and child: progress in one window arrives in the other.</summary>
public sealed class CloudGalleryTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void Crown_earned_in_one_window_is_synced_to_the_other()
    {
        using var browserDriver = new BrowserDriver { Name = "Eva Lind" };
        using var one = Open(browserDriver);
        using var other = Open(browserDriver);
        one.SavePicture("cloud-1-sign-in");
        foreach (var game in new[] { one, other }) SignIn(game);
        one.Tap("earn");
        one.Tap("earn");
        // On this device and in the cloud: two earned crowns, and the one that the king wears.
        one.WaitForExternal(() => one.Game.Scenes.All<Image>().Count(image => image.GameObject.Name == "place-crown") == 6);
        one.SavePicture("cloud-2-earned");
        other.WaitForExternal(() => Says(other, "The cloud has more"));
        other.SavePicture("cloud-3-more-elsewhere");
        other.Game.SetFocused(false);
        other.Step();
        other.Game.SetFocused(true);
        other.WaitForExternal(() => CrownsOf(other) == 3);
        other.WaitForExternal(() => other.Game.Input.Find("earn") is not null);
        other.Wait(1);
        other.SavePicture("cloud-4-here-too");
        other.ExpectNoFailures();
        one.ExpectNoFailures();
    }

    /// <summary>Runs once with the current storage client and once with the older one.</summary>
    [Fact]
    public void StorageGallery_creates_reads_and_deletes_cloud_file()
    {
        using var browserDriver = new BrowserDriver { Name = "Eva Lind" };
        using var game = Open(browserDriver, nameof(StorageGallery));
        foreach (var isOlder in new[] { false, true })
        {
            if (isOlder) game.Tap("older");
            foreach (var (request, answer) in new[] { ("delete", "Failed"), ("create", "additionalprop3"), ("upload", "additionalprop6"), ("download",
                " bytes"), ("peek", "identifier"), ("list", "coin.svg: "), ("delete", "deleted") })
            {
                game.Tap(request);
                game.WaitForExternal(() => Says(game, answer));
                if (request == "upload") game.SavePicture($"storage-{(isOlder ? "older" : "signed")}");
            }
        }
        game.SavePicture("storage-done");
        game.ExpectNoFailures();
    }

    /// <summary>Number of crowns; null while the game restarts, because no profile is active then.</summary>
    private static int? CrownsOf(TestGame game) =>
        game.Game.Scenes.Find(nameof(ProfileContext))?.Services.Get<ProfileStatusManager>().Status.Crowns;

    private static bool Says(TestGame game, string text) => game.Game.Scenes.All<Label>().Any(label => label.Text.Contains(text));

    private static void SignIn(TestGame game)
    {
        game.Tap("sign in");
        game.WaitForExternal(() => game.Game.Input.Find("earn") is not null);
        game.Wait(1);
    }

    private TestGame Open(BrowserDriver browserDriver, string gallery = nameof(CloudGallery))
    {
        var game = new TestGame(Prepare, AllContent.Install, AllGalleries.Install);
        game.Game.Browser.Opener = browserDriver.Open;
        game.Load(gallery);
        game.Wait(0.5);
        return game;
    }

    private void Prepare(Game game)
    {
        game.Services.Bind(fixture.Services.Addresses);
        // Synchronise at once; the default needs six seconds of inactivity.
        game.Services.Bind(new ProfileSyncStorageOnResumeSettings { InactivityTimeBeforeTrigger = -1, Timeout = 60 });
    }
}
