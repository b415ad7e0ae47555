namespace Pawnhollow.Content;

/// <summary>Keeps the final position of a match visible for a while, so that the player can see why the match ended. A tap goes on.</summary>
internal sealed class FinalPositionView : Group
{
    /// <summary>Seconds before a tap counts, because the player may still be tapping to make a move.</summary>
    private const double ShortestTime = 1.6;

    private const double LongestTime = 6;

    private bool isTapped;

    public FinalPositionView() : base("Final position")
    {
        this.Fill().Holding(new DimLayer(() => isTapped = true, "Beside") { Colour = default }.Fill());
        GameObject.Active = false;
    }

    /// <param name="isExplained">Whether the board shows why the match ended. Otherwise the end screen follows soon.</param>
    public async Task Wait(bool isExplained)
    {
        GameObject.Active = true;
        try
        {
            await Seconds(ShortestTime);
            isTapped = false;
            if (isExplained) await Until(() => isTapped, LongestTime - ShortestTime);
        }
        finally
        {
            if (IsAlive) GameObject.Active = false;
        }
    }
}
