using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Marks the boards of a chapter on its map: a crown where one was won, a flower where the way leads on, and buds behind it. At the gates
/// one sees to which chapters they lead, and a pin shows where the child's piece is.
/// </summary>
public sealed class MapMarkers : Component
{
    private readonly List<GameObject> signs = [];

    [Inject] private readonly BoardSequence sequence = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;

    /// <summary>Shows how far the child has come by now.</summary>
    public void Refresh()
    {
        foreach (var old in signs) old.Destroy();
        signs.Clear();
        if (players.Player?.GameObject is { } king && king.Find<MapBeacon>() is null) king.Add(new MapBeacon(WorldMap.Here));
        for (var i = 0; i < sequence.Boards.Count; i++)
        {
            if (i > sequence.FarthestIndex) Put(i == sequence.FarthestIndex + 1 ? WorldMap.Next : WorldMap.Closed, MiddleOf(sequence.Boards[i]));
            else if (IsOpenForever(sequence.Boards[i])) Put(WorldMap.Next, MiddleOf(sequence.Boards[i]));
            else if (HasWonCrown(sequence.Boards[i])) Put(WorldMap.Visited, MiddleOf(sequence.Boards[i]));
        }
        foreach (var gate in GameObject.Scene.All<BoardWorldTransitioner>())
        {
            if (gate.Scene is { } scene && Game.Content.Find<SceneTemplate>(scene) is Chapter chapter)
                Put(WorldMap.To(chapter), gate.GameObject.WorldPosition);
        }
    }

    private void Put(MapBeaconType type, Vector2 place)
    {
        var sign = new GameObject("Sign", new MapBeacon(type)) { Position = place };
        signs.Add(sign);
        GameObject.Add(sign);
    }

    /// <summary>Whether a rival waits there for another game.</summary>
    private static bool IsOpenForever(Board board) => board.GameObject.AllBelow<BattleRuler>(includeInactive: true).Any(battle => battle.IsFinalBattle);

    private static bool HasWonCrown(Board board) => board.GameObject.AllBelow<BattleRuler>(includeInactive: true)
        .Any(battle => battle.IsWon && battle.BattleBoard.GameObject.AllBelow<BoardPieceItem>(includeInactive: true)
            .Any(item => item is { IsPrize: true, Item.ItemType.IsCrown: true }));

    /// <summary>The square nearest to the middle of a board, which itself may lie in the sea.</summary>
    private static Vector2 MiddleOf(Board board)
    {
        var cells = board.SubBoards.Where(inner => !inner.Interior).Prepend(board)
            .SelectMany(one => one.Navigation).Select(cell => cell.Centre).ToArray();
        var middle = cells.Aggregate((sum, cell) => sum + cell) / cells.Length;
        return cells.MinBy(cell => Vector2.DistanceSquared(cell, middle));
    }
}
