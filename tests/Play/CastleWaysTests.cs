using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>A designer who changes a board of the castle hears from here whether a child could get stuck there.</summary>
public sealed class CastleWaysTests
{
    /// <summary>The first square of each board without a fight, and the letters of those who come there at least.</summary>
    [Theory]
    [InlineData("4,25", "k")]
    [InlineData("4,18", "k")]
    [InlineData("9,13", "k")]
    [InlineData("2,7", "k")]
    [InlineData("24,3", "kq")]
    [InlineData("24,3", "krb")]
    [InlineData("25,14", "kn")]
    [InlineData("4,25", "kqrbnp")]
    [InlineData("4,18", "kqrbnp")]
    [InlineData("9,13", "kqrbnp")]
    [InlineData("2,7", "kqrbnp")]
    [InlineData("24,3", "kqrbnp")]
    [InlineData("25,14", "kqrbnp")]
    public void FromEverywhereThereIsAWayToTheNextBoard(string start, string pieces)
    {
        using var child = new CastlePlayer();
        child.Begin(start);
        var ways = Look(child, pieces);
        var next = child.Scene.Find<BoardTrail>()!.NextCells;
        Assert.Empty(ways.FindStuck(one => next.Contains(one.Leader), "the next board"));
    }

    [Fact]
    public void TheKingAloneDoesNotGetOverTheStar()
    {
        using var child = new CastlePlayer();
        child.Begin("24,3");
        var next = child.Scene.Find<BoardTrail>()!.NextCells;
        Assert.NotEmpty(Look(child, "k").FindStuck(one => next.Contains(one.Leader), "the next board"));
    }

    [Theory]
    [InlineData("k")]
    [InlineData("krbnp")]
    public void TheMouseCanAlwaysBeCaught(string pieces)
    {
        using var child = new CastlePlayer();
        child.Begin("14,3");
        var ways = Look(child, pieces);
        Assert.Empty(ways.FindStuck(one => one.States.Contains((char)('0' + RunningMouse.Caught)), "the key"));
    }

    /// <summary>The board on which the child is, and what touches it.</summary>
    private static ChapterWays Look(CastlePlayer child, string pieces)
    {
        var trail = child.Scene.Find<BoardTrail>()!;
        var ways = new ChapterWays(child.Scene, Meet, trail.CurrentCells.Concat(trail.NextCells).ToHashSet());
        ways.Pieces.Clear();
        ways.Pieces.UnionWith(pieces.Select(letter => letter.ToString()));
        return ways;
    }

    private static Inhabitant? Meet(BoardPiece piece) =>
        piece.Thing.Find<Drawbridge>() is not null ? new RaisedBridge(piece)
        : piece.Thing.Find<Guard>() is not null ? new GuardOnHisBeat(piece)
        : piece.Thing.Find<Sleepwalker>() is not null ? new SomebodyAsleep(piece)
        : piece.Thing.Find<Mouse>() is not null ? new RunningMouse(piece)
        : null;
}
