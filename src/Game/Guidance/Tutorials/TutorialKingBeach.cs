namespace Pawnhollow;

/// <summary>Tutorial: change back into the king, then walk on as the king up to a certain row.</summary>
[Stored("TutorialKingBeach")]
public sealed class TutorialKingBeach : PieceTutorial
{
    public TutorialKingBeach() : base("k") => (TimeToWait, FadeInTime, FirstSize) = (5, 0.1, 1.5f);

    /// <summary>The row that the king must reach or pass.</summary>
    public required int Row { get; init; }

    public override async Task Play(TutoHand hand)
    {
        await base.Play(hand);
        await Until(() => !(Players.Player?.BoardPiece.Cell.Y < Row));
    }
}
