namespace Pawnhollow.Content;

/// <summary>The last gate of the snow. Nobody is left to lock it: it opens when the child comes, after a moment of joy.</summary>
public sealed class UnlockedGate : LastGate
{
    /// <summary>While everybody is glad, the game rests.</summary>
    private const double Joy = 2;

    protected override void Step()
    {
        if (IsReached || Visitor is null) return;
        Celebrate();
        _ = Run(async () =>
        {
            await Seconds(Joy);
            await Open();
        });
    }
}
