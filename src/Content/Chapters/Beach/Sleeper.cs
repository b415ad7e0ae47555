namespace Pawnhollow.Content;

/// <summary>
/// A pawn that snores and blocks the path. When the player wakes it, it flies into the sea and comes up in a swimming ring.
/// </summary>
public sealed class Sleeper : BoardPieceAnimator
{
    /// <summary>The cells where it swims while the player is on the first board, on the second, and so on. If empty, it vanishes.</summary>
    public required IReadOnlyList<Cell> Water { get; init; }

    public override Task Flatten(BoardPiece piece)
    {
        Game.Sounds.PlayAt(GameObject.WorldPosition, "bubble-pop");
        piece.GameObject.Scale = new(1, 0);
        if (Water.Count > 0) GameObject.Scene.Add(Swimmer.Make(piece.GameObject.WorldPosition, Water));
        return Task.CompletedTask;
    }
}
