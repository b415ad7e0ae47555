using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Marks the boards of a chapter on its map: a crown where one was won, a flower where the way leads on, and buds behind it. A pin shows
/// where the child's piece is.
/// </summary>
public sealed class MapSigns : Component
{
    private readonly List<Thing> signs = [];

    [Inject] private readonly BoardTrail trail = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;

    /// <summary>Shows how far the child has come by now.</summary>
    public void Refresh()
    {
        foreach (var old in signs) old.Destroy();
        signs.Clear();
        if (players.Player?.Thing is { } king && king.Find<MapBeacon>() is null) king.Add(new MapBeacon(WorldMap.Here));
        for (var i = 0; i < trail.Boards.Count; i++)
        {
            if (i <= trail.Reached && !HasWonCrown(trail.Boards[i])) continue;
            var type = i <= trail.Reached ? WorldMap.Visited : i == trail.Reached + 1 ? WorldMap.Next : WorldMap.Closed;
            var sign = new Thing("Sign", new MapBeacon(type)) { Position = MiddleOf(trail.Boards[i]) };
            signs.Add(sign);
            Thing.Add(sign);
        }
    }

    private static bool HasWonCrown(Board board) =>
        board.Thing.AllBelow<BattleRuler>(asleepToo: true).Any(battle => battle is { BattleType: BattleMode.Battle, IsWon: true });

    /// <summary>The square nearest to the middle of a board, which itself may lie in the sea.</summary>
    private static Vector2 MiddleOf(Board board)
    {
        var cells = board.Navigation.Concat(board.SubBoards.SelectMany(inner => inner.Navigation)).Select(cell => cell.Centre).ToArray();
        var middle = cells.Aggregate((sum, cell) => sum + cell) / cells.Length;
        return cells.MinBy(cell => Vector2.DistanceSquared(cell, middle));
    }
}
