using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>Marks the start and target squares of the last move, so that the player can see what happened.</summary>
public sealed class LastMoveHighlightController : Component
{
    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly MultiplayerBoard view = null!;
    [Inject] private readonly MatchMarkers tiles = null!;

    [Self] private readonly BoardCellHighlighter markers = null!;

    private Move move;

    protected override void OnCreated()
    {
        controller.MoveMade += played =>
        {
            Mark(played.Move);
            return Task.CompletedTask;
        };
        view.Cleared += () => Mark(ChessEngine.Move.NullMove);
        view.Rotated += () => Mark(move);
    }

    private void Mark(Move last)
    {
        move = last;
        markers.Clear();
        if (move.IsNull) return;
        markers.HighlightCell(view.CellOf(move.StartSquare), tiles.LastStart);
        markers.HighlightCell(view.CellOf(move.TargetSquare), tiles.LastEnd);
    }
}
