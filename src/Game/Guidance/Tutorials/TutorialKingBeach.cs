namespace Pawnhollow;

/// <summary>Teaches a child who walks as another piece to become the king again. It has to walk on a little as the king.</summary>
[Stored("TutorialKingBeach")]
public sealed class TutorialKingBeach : PieceTutorial
{
    public TutorialKingBeach() : base("k") => (TimeToWait, FadeInTime, FirstSize) = (5, 0.1, 1.5f);

    /// <summary>The king has to come to this row, or beyond.</summary>
    public required int Row { get; init; }

    public override async Task UpdateTuto()
    {
        await base.UpdateTuto();
        // Who has become the king has learnt it, whatever comes now.
        IsComplete = true;
        await Until(() => IsCancelled || !(Players.Player.IfAlive()?.BoardPiece.Cell.Y < Row));
    }
}
