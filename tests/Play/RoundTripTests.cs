using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>After going home or restarting, the game continues where it was.</summary>
[SlowTest]
public sealed class RoundTripTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Progress_and_volume_survive_going_home_and_restart()
    {
        string before;
        using (var child = new BeachPlayer(folder, true))
        {
            child.Walk("9,16 10,16 11,17 12,17");
            before = child.SaveData;
            child.ReturnToTitle();
            Assert.False(child.Game.Game.Clock.IsPaused);
            child.Game.SavePicture("home-again");
            child.StartFromTitle();
            Assert.Equal(before, child.SaveData);
            child.Walk("13,16 14,16 15,16");
            child.Game.Press(Key.Escape);
            child.Game.Wait(0.5);
            child.Game.Tap("music");
            before = child.SaveData;
            child.Game.ExpectNoFailures();
        }
        using (var child = new BeachPlayer(folder, true))
        {
            Assert.Equal(before, child.SaveData);
            Assert.Equal((0, 1), (child.Game.Game.Sounds.VolumeOf("music"), child.Game.Game.Sounds.VolumeOf("effects")));
            child.Game.ExpectNoFailures();
        }
    }

    /// <summary>If creatures that move by themselves started somewhere else, one could stand on the cell of the player's piece.</summary>
    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Moving_creatures_restart_on_their_saved_cells(string chapter)
    {
        var random = new Random(LongTests.FirstSeed);
        string[] before = [];
        for (var times = LongTests.IsWanted ? 20 : 3; times > 0; times--)
        {
            using var child = ChapterTestData.All[chapter].Open(folder);
            if (before.Length > 0) Assert.Equal(before, Look(child));
            new ChapterSolver(child).Play(random.Next(1, 20));
            child.Game.Wait(2);
            before = Look(child);
            child.Game.ExpectNoFailures();
        }
    }

    private static string[] Look(ChapterDriver child) => [.. child.Scene.All<Board>().SelectMany(board => board.Pieces)
        .Where(piece => piece.IsAwake && piece.Behaviors.SubBehaviors.Count > 0 || piece == child.PlayerPiece)
        .Select(piece => $"{(piece == child.PlayerPiece ? "the child" : piece.GameObject.Name)} at {child.NameOf(piece.Cell)}"
            + (piece.GameObject.Find<Urchin>() is null ? "" : piece.GameObject.Get<KnockbackTrap>().IsArmed ? ", out" : ", hidden")).Order()];
}
