namespace Pawnhollow.Content;

/// <summary>A pawn that snores in the way. A child who wakes it sends it into the sea, where it comes up in a swimming ring.</summary>
public sealed class Sleeper : BoardPieceAnimator
{
    /// <summary>Where it plumps into the water, and where it drifts while the king walks on.</summary>
    public required IReadOnlyList<Cell> Water { get; init; }

    public override Task GiveWay(BoardPiece piece)
    {
        Game.Sounds.PlayAt(Thing.WorldPosition, "bubble-pop");
        piece.Thing.Scale = new(1, 0);
        if (Water.Count > 0) Thing.Scene.Add(Swimmer.Make(piece.Thing.WorldPosition, Water));
        return Task.CompletedTask;
    }
}
