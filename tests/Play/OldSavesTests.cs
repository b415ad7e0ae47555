using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>
/// Loads a save in which the whole story was played, as version 0.1.0 writes it. Records are found by the names of boards, objects and members:
/// after a rename, the old name must still work.
/// </summary>
public sealed class OldSavesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public OldSavesTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "data"));
        File.Copy(Path.Combine(AppContext.BaseDirectory, "Saves", "0.1.0.json"), Path.Combine(folder, "data", "profile_auto.json"));
    }

    public void Dispose() => Directory.Delete(folder, true);

    [Theory]
    [InlineData(nameof(BeachChapter))]
    [InlineData(nameof(MeadowChapter))]
    [InlineData(nameof(SnowChapter))]
    [InlineData(nameof(CastleChapter))]
    public void Old_save_keeps_victories_items_and_open_doors(string chapter)
    {
        using var child = ChapterTestData.All[chapter].Open(folder);
        Assert.True(ChapterTestData.All[chapter].IsFinished(child));
        Assert.All(child.Scene.All<BoardDoor>(includeInactive: true), door => Assert.True(door.Open));
        Assert.Equal("5 crown, 10 coin, 1 rook, 1 knight, 1 pawn, 1 bishop, 1 queen",
            string.Join(", ", new[] { "crown", "coin", "rook", "knight", "pawn", "bishop", "queen" }.Select(item => $"{child.Count(item)} {item}")));
        child.Game.ExpectNoFailures();
    }

    [Fact]
    public void Old_save_resumes_in_its_last_chapter()
    {
        using var child = ChapterTestData.Castle.Open(folder, fromTitle: true);
        Assert.Equal(nameof(CastleChapter), child.Scene.Name);
        child.Game.ExpectNoFailures();
    }

    /// <summary>An older version must keep unknown data of a newer one, wherever it is in the file.</summary>
    [Fact]
    public void Unknown_data_of_newer_version_is_written_back()
    {
        string[] news =
        [
            "\"format\":7,", "\"stars\":{\"gold\":[1,2,3]},", "\"compressed\":false,", "\"moon/1\",\"{\\\"name\\\":\\\"Moon\\\"}\",", "\\\"shine\\\":3,",
            ",{\"$type\":\"PetBox\",\"pets\":[\"cat\"]}",
        ];
        var file = Path.Combine(folder, "data", "profile_auto.json");
        var text = File.ReadAllText(file).Trim().Replace("\"dataKeys\":[\"Face\",\"Status\"]", news[0] + "\"dataKeys\":[\"Face\",\"Status\",\"Pets\"]")
            .Replace("\"generation\":0,", "\"generation\":0," + news[1]).Replace("\"saveEntities\":[", news[2] + "\"saveEntities\":[" + news[3])
            .Replace("{\\\"name\\\":\\\"coin\\\",", "{\\\"name\\\":\\\"coin\\\"," + news[4]);
        File.WriteAllText(file, text[..^2] + news[5] + "]}");
        using (var child = ChapterTestData.Castle.Open(folder, fromTitle: true))
        {
            child.Game.RunOnMainThread(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>("coin"), 5));
            child.Game.Wait(2);
            child.Game.ExpectNoFailures();
        }
        Assert.All(news, one => Assert.Contains(one.Trim(','), File.ReadAllText(file)));
        using var again = ChapterTestData.Castle.Open(folder, fromTitle: true);
        Assert.Equal((15, 5), (again.Count("coin"), again.Count("crown")));
    }

    [Fact]
    public void Piece_kind_and_cell_are_restored_at_restart()
    {
        var place = "";
        foreach (var (before, after) in new[] { ("q", "r"), ("r", "n"), ("n", "k") })
        {
            using var child = ChapterTestData.Castle.Open(folder, fromTitle: true);
            Assert.Equal((before, place.Length > 0 ? place : $"{child.PlayerPiece.Cell}"), (child.PlayerPiece.PieceName, $"{child.PlayerPiece.Cell}"));
            child.SwitchPiece(after);
            place = $"{child.PlayerPiece.Cell}";
        }
    }
}
