namespace Pawnhollow.Content;

/// <summary>A pawn that snores in the way. A child who wakes it sends it into the sea, where it comes up in a swimming ring.</summary>
public sealed class Sleeper : BoardPieceAnimator
{
    /// <summary>Where it plumps into the water, and where it drifts while the king walks on.</summary>
    public required IReadOnlyList<Cell> Water { get; init; }

    public override Task GiveWay(BoardPiece piece)
    {
        Game.Sounds.PlayAt(GameObject.WorldPosition, "bubble-pop");
        piece.GameObject.Scale = new(1, 0);
        if (Water.Count > 0) GameObject.Scene.Add(Swimmer.Make(piece.GameObject.WorldPosition, Water));
        return Task.CompletedTask;
    }
}
