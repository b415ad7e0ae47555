using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Marks the boards of a chapter on its map: a crown where one was won, a flower on the next board, and buds on those behind it. Each gate
/// shows to which chapter it leads, and a pin shows the player's piece.
/// </summary>
public sealed class MapMarkers : Component
{
    private readonly List<GameObject> markers = [];

    [Inject] private readonly BoardSequence sequence = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;

    /// <summary>Replaces all markers by those for the current progress.</summary>
    public void Refresh()
    {
        foreach (var old in markers) old.Destroy();
        markers.Clear();
        if (players.Player?.GameObject is { } playerPiece && playerPiece.Find<MapBeacon>() is null) playerPiece.Add(new MapBeacon(WorldMap.Here));
        for (var i = 0; i < sequence.Boards.Count; i++)
        {
            if (i > sequence.FarthestIndex)
                AddMarker(i == sequence.FarthestIndex + 1 ? WorldMap.Next : WorldMap.Closed, MiddleOf(sequence.Boards[i]));
            else if (HasFinalBattle(sequence.Boards[i])) AddMarker(WorldMap.Next, MiddleOf(sequence.Boards[i]));
            else if (HasWonCrown(sequence.Boards[i])) AddMarker(WorldMap.Visited, MiddleOf(sequence.Boards[i]));
        }
        foreach (var gate in GameObject.Scene.All<BoardWorldTransitioner>())
        {
            if (gate.Scene is { } scene && Game.Content.Find<SceneTemplate>(scene) is Chapter chapter)
                AddMarker(WorldMap.MakeGateMarker(chapter), gate.GameObject.WorldPosition);
        }
    }

    private void AddMarker(MapBeaconType type, Vector2 place)
    {
        var marker = new GameObject("Sign", new MapBeacon(type)) { Position = place };
        markers.Add(marker);
        GameObject.Add(marker);
    }

    /// <summary>Whether the board has a final battle, which can be played again and again.</summary>
    private static bool HasFinalBattle(Board board) => board.GameObject.AllBelow<BattleRuler>(includeInactive: true).Any(battle => battle.IsFinalBattle);

    private static bool HasWonCrown(Board board) => board.GameObject.AllBelow<BattleRuler>(includeInactive: true)
        .Any(battle => battle.IsWon && battle.BattleBoard.GameObject.AllBelow<BoardPieceItem>(includeInactive: true)
            .Any(item => item is { IsPrize: true, Item.ItemType.IsCrown: true }));

    /// <summary>The centre of the cell nearest to the middle of a board. The middle itself may lie in the sea.</summary>
    private static Vector2 MiddleOf(Board board)
    {
        var cells = board.SubBoards.Where(inner => !inner.Interior).Prepend(board)
            .SelectMany(one => one.Navigation).Select(cell => cell.Centre).ToArray();
        var middle = cells.Aggregate((sum, cell) => sum + cell) / cells.Length;
        return cells.MinBy(cell => Vector2.DistanceSquared(cell, middle));
    }
}
