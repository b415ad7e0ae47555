using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class UnreachableFilesTests : IDisposable
{
    private readonly string folder = Path.Combine(Directory.CreateTempSubdirectory("pawnhollow-").FullName, "home");

    public void Dispose() => Directory.Delete(Path.GetDirectoryName(folder)!, true);

    [Fact]
    public void Save_is_kept_if_home_is_unavailable_while_title_loads()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "On Windows, a folder can't be moved while the game has a file in it open.");
        Directory.CreateDirectory(Path.Combine(folder, "data"));
        var file = Path.Combine(folder, "data", "profile_auto.json");
        File.Copy(Path.Combine(AppContext.BaseDirectory, "Saves", "0.1.0.json"), file);
        var before = File.ReadAllText(file);
        using (var game = new TestGame(folder, AllContent.Install))
        {
            Directory.Move(folder, folder + "-away");
            game.Load("Title");
            Directory.Move(folder + "-away", folder);
            game.RunOnMainThread(() => game.Game.Services.Get<ProfileFiles>().Use(game.Game.Services.Get<CurrentProfile>().Profile,
                child => child.Progress.Change(status => status.Coins = 1)));
            game.Wait(2);
        }
        Assert.Equal(before, File.ReadAllText(file));
        using var again = ChapterTestData.Castle.Open(folder, fromTitle: true);
        Assert.Equal((10, 5), (again.Count("coin"), again.Count("crown")));
    }

    [Fact]
    public void Profile_with_unreadable_save_can_be_deleted()
    {
        using var game = new TestGame(folder, AllContent.Install);
        var parent = new ParentDriver(game);
        game.Load("Title");
        game.Wait(1);
        parent.OpenSettings();
        var bo = parent.Add("Bo");
        parent.CloseSheets();
        var (editor, path) = (game.Game.Services.Get<LocalProfileEditor>(), game.Game.Data.PathOf(StorageUtility.GetProfileSavePath(bo.Id)));
        var face = editor.GetAvatar(bo);
        Assert.True(game.Game.Data.Flush());
        using (var large = File.Create(path)) large.SetLength(1L << 30);
        parent.OpenSettings();
        Assert.Equal(face, editor.GetAvatar(bo));
        parent.Tap($"child {bo.Id}");
        parent.Tap("ProfileDeletion.Delete");
        parent.Tap("delete-profile");
        game.Until(() => parent.Children.Count == 1);
        Assert.False(File.Exists(path));
        Assert.True(game.Game.Data.IsPersistent);
    }
}
