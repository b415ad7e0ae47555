using System.Text;
using Newtonsoft.Json.Linq;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>The progress in the file of a profile.</summary>
public sealed class ProfileStatusTests : IDisposable
{
    /// <summary>A file as the first release writes it. It must stay loadable for ever.</summary>
    private const string FirstRelease = """
        {"dataKeys":["Status"],"dataValues":[{"$type":"ProfileStatus","generation":2,"crowns":3,"cards":0,"outfits":1,"chessPieces":2,"coins":14,"collectables":5,"isFirstLaunch":false,"save":{"saveEntities":["beach/12","open"]},"currentOutfit":"pirate","assistMode":true,"playTime":83.5,"version":5}]}
        """;

    private static readonly string ProfileFile = Path.Combine("data", "profile_auto.json");

    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void ProfileStatus_of_first_release_is_read_and_preserved()
    {
        Directory.CreateDirectory(Path.Combine(folder, "data"));
        File.WriteAllText(Path.Combine(folder, ProfileFile), FirstRelease);
        using (var game = Start(out var progress))
        {
            Assert.Equal((2, 3, 14, 5),
                (progress.Status.Generation, progress.Status.Crowns, progress.Status.Coins, progress.Status.Version));
            Assert.Equal("open", new SaveSerializer(progress).Deserialize().GetSaveEntityData("beach/12"));
            game.RunOnMainThread(() => progress.Change(_ => { }));
            game.ExpectNoFailures();
        }
        // This version may write more than the first one, such as new settings, but nothing less.
        var written = JObject.Parse(File.ReadAllText(Path.Combine(folder, ProfileFile)));
        var withOld = (JObject)written.DeepClone();
        withOld.Merge(JObject.Parse(FirstRelease), new JsonMergeSettings { MergeArrayHandling = MergeArrayHandling.Merge });
        Assert.Equal(withOld.ToString(), written.ToString());
    }

    [Fact]
    public void Reset_clears_progress_and_increments_generation()
    {
        using (var game = Start(out var progress))
        {
            Assert.Equal((1, true, 0), (progress.Status.Crowns, progress.Status.IsFirstLaunch, progress.Status.Version));
            game.RunOnMainThread(() => progress.SetState(new ProfileStatus
            {
                Generation = 2,
                Version = 5,
                Crowns = 4,
                PlayTime = 100,
                IsFirstLaunch = false,
                CurrentOutfit = "pirate",
            }));
            game.RunOnMainThread(progress.Reset);
            Assert.True(File.Exists(Path.Combine(folder, ProfileFile)), "Begun anew is safe at once.");
        }
        using (Start(out var progress))
        {
            var now = progress.Status;
            Assert.Equal((3, 6, 0, 0f, true, ""),
                (now.Generation, now.Version, now.Crowns, now.PlayTime, now.IsFirstLaunch, now.CurrentOutfit));
            Assert.Empty(now.Save!.Entities);
        }
    }

    /// <summary>Two siblings may go on from the same beginning on two computers. From the first crown on, these are two games.</summary>
    [Fact]
    public void Game_gets_new_id_only_at_first_crown()
    {
        using var game = Start(out var progress);
        new SaveSerializer(progress).Deserialize();
        var begun = progress.Status.GameId;
        var ids = new[] { 0, 1, 2 }.Select(crowns =>
        {
            progress.Change(status => status.Crowns = crowns);
            return progress.Status.GameId;
        }).ToArray();
        Assert.Equal((true, false, true), (begun == ids[0], ids[0] == ids[1], ids[1] == ids[2]));
    }

    [Theory]
    [InlineData("{\"dataKeys\":[\"Status\"],\"dataValues\":[{\"$type\":\"StatusOfANewerGame\",\"crowns\":7}]}")]
    [InlineData("{\"dataKeys\":[\"Status\"],\"dataValues\":[{\"$type\":\"ProfileStatus\",\"crowns\":7")]
    public void Unreadable_profile_file_is_kept_and_game_still_starts(string text)
    {
        Directory.CreateDirectory(Path.Combine(folder, "data"));
        File.WriteAllText(Path.Combine(folder, ProfileFile), text);
        using (var game = Start(out var progress))
        {
            Assert.Contains(game.Lines, line => line.Message.Contains("profile_auto") || line.Message.Contains("Status"));
            game.RunOnMainThread(() => progress.Change(_ => { }));
        }
        Assert.Contains(Directory.GetFiles(Path.Combine(folder, "data")), file => File.ReadAllText(file).Contains("\"crowns\":7"));
    }

    /// <summary>An exception would keep the list of avatars closed, and the child could not choose another one.</summary>
    [Fact]
    public void Avatar_of_wrong_type_in_edited_save_counts_as_missing()
    {
        Directory.CreateDirectory(Path.Combine(folder, "data"));
        File.WriteAllText(Path.Combine(folder, ProfileFile), """{"dataKeys":["Face"],"dataValues":["pumpkin"]}""");
        using var game = Start(out _);
        Assert.Equal("", game.Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<ProfileFile>().Avatar);
    }

    [Theory]
    [InlineData("abc-12_3", "data/profile_abc-12_3.json")]
    [InlineData("../../x", "data/profile_..%2F..%2Fx.json")]
    public void Profile_save_path_never_leaves_data_folder(string id, string path) => Assert.Equal(path, StorageUtility.GetProfileSavePath(id));

    [Fact]
    public void Profile_ids_have_separate_writable_files()
    {
        string[] ids = ["", ".", "..", "a/b", "a\\b", "a%2Fb", "a b", "CON", "å", "\0", "a\n", string.Concat(Enumerable.Repeat("👑", 50)),
            string.Concat(Enumerable.Repeat("👑", 51))];
        using var game = new TestGame();
        foreach (var id in ids) game.Game.Data.Write(StorageUtility.GetProfileSavePath(id) + ".unreadable-10", Encoding.UTF8.GetBytes(id));
        foreach (var id in ids)
            Assert.Equal(Encoding.UTF8.GetBytes(id), game.Game.Data.Read(StorageUtility.GetProfileSavePath(id) + ".unreadable-10"));
    }

    [Fact]
    public void SaveTestSerializer_stores_and_removes_save_in_preferences()
    {
        using var game = Start(out var progress);
        var shelf = new SaveTestSerializer(game.Game.Services.Get<ISerializer<string>>(), game.Game.Preferences);
        Assert.Empty(shelf.Deserialize().Entities);
        var save = new Save();
        save.SetSaveEntityData("beach/12", "open");
        shelf.Serialize(save);
        Assert.Equal("open", shelf.Deserialize().GetSaveEntityData("beach/12"));
        shelf.Remove();
        Assert.Empty(shelf.Deserialize().Entities);

        var own = new SaveSerializer(progress);
        own.Serialize(save);
        own.Remove();
        Assert.Empty(progress.Status.Save!.Entities);
    }

    /// <summary>After two million seconds, a frame is too short to change the stored number.</summary>
    [Theory]
    [InlineData(0, 10, 10)]
    [InlineData(2_000_000, 10, 10)]
    [InlineData(0, 600, 60)]
    public void Play_time_counts_until_a_minute_without_input(float before, double duration, float counted)
    {
        using var game = Start(out var progress);
        progress.Change(status => status.PlayTime = before);
        var scene = game.Game.Scenes.Loaded[0];
        scene.Services.Bind<SaveSerializer>();
        game.RunOnMainThread(() => scene.Add(new GameObject("Time", new ProfilePlayTimeUpdater())));
        game.Wait(duration);
        game.RunOnMainThread(() => scene.Services.Get<SaveSerializer>().Serialize(new Save()));
        Assert.Equal(before + counted, progress.Status.PlayTime, 0.15f);
    }

    /// <summary>Otherwise it could store the data of one profile for all of them.</summary>
    [Fact]
    public void Service_that_injects_unspecified_storage_is_not_created()
    {
        using var game = Start(out _);
        var services = game.Game.Scenes.Find(nameof(ProfileContext))!.Services;
        Assert.Throws<InjectionException>(() => services.Create<DataStorageManagerAdderAndRemover>());
    }

    private TestGame Start(out ProfileStatusManager progress)
    {
        var game = new TestGame(folder, game =>
        {
            Languages.Install(game);
            game.Services.Bind<Screens>();
            new GameInstaller().Install(game.Services);
            new SceneSystemInstaller(new SceneSystemSettings()).Install(game.Services);
        });
        progress = game.Load(nameof(ProfileContext)).Services.Get<ProfileStatusManager>();
        return game;
    }
}
