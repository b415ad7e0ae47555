using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

public sealed class NotSavedSheetTests
{
    [Fact]
    public void NotSavedSheet_appears_once_if_folder_is_not_writable()
    {
        var file = Path.GetTempFileName();
        using (var child = new BeachPlayer(Path.Combine(file, "Pawnhollow"), true))
        {
            var screens = child.Game.Game.Services.Get<Screens>();
            child.Game.Until(() => screens.Open.Count > 0);
            Assert.IsType<NotSavedSheet>(Assert.Single(screens.Open));
            foreach (var picture in Enumerable.Range(1, 5))
            {
                child.Game.Wait(0.9);
                child.Game.SavePicture($"unsaved-visit-{picture}");
            }
            child.Game.Tap("go on");
            child.Game.Wait(1);
            child.Walk("9,16 10,16 11,17 12,17");
            var before = child.SaveData;
            child.ReturnToTitle();
            child.StartFromTitle();
            child.Game.Wait(5);
            Assert.Equal((before, 0), (child.SaveData, screens.Open.Count));
            child.Game.ExpectNoFailures();
        }
        File.Delete(file);
    }

    /// <summary>A parent leaves the settings. The warning opens before the title loads, so nobody could read it.</summary>
    [Fact]
    public void NotSavedSheet_returns_after_scene_change()
    {
        var file = Path.GetTempFileName();
        using (var child = new BeachPlayer(Path.Combine(file, "Pawnhollow"), true))
        {
            var screens = child.Game.Game.Services.Get<Screens>();
            child.Game.Until(() => screens.Open.Count > 0);
            var removed = screens.Open[0];
            child.Game.Load("Title");
            child.Game.Until(() => screens.Open.Any(sheet => sheet is NotSavedSheet && sheet != removed));
        }
        File.Delete(file);
    }

    /// <summary>The data folder disappears and comes back, as in a home directory on a network.</summary>
    [Fact]
    public void NotSavedSheet_is_shown_only_while_saving_fails()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "On Windows, a folder can't be moved while the game has a file in it open.");
        var home = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        var (folder, away) = (Path.Combine(home, "Pawnhollow"), Path.Combine(home, "away"));
        using (var child = new BeachPlayer(folder, true))
        {
            var screens = child.Game.Game.Services.Get<Screens>();
            Expect(remembers: true);
            // The second interruption must cause a warning too.
            for (var time = 0; time < 2; time++)
            {
                Directory.Move(folder, away);
                // A file at the path of the folder keeps the game from creating it again.
                File.WriteAllText(folder, "");
                Expect(remembers: false);
                File.Delete(folder);
                Directory.Move(away, folder);
                Expect(remembers: true);
            }

            void Expect(bool remembers)
            {
                child.Game.RunOnMainThread(() => child.Scene.Services.Get<ProfileStatusManager>().Change(status => status.PlayTime++));
                child.Game.WaitForExternal(() => child.Game.Game.Data.IsPersistent == remembers, what: $"{nameof(remembers)}: {remembers}");
                child.Game.Wait(5);
                Assert.Equal(remembers ? 0 : 1, screens.Open.Count(screen => screen is NotSavedSheet));
            }
        }
        Directory.Delete(home, true);
    }
}
