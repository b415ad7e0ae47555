namespace Pawnhollow.Content;

/// <summary>Nobody is left to lock it: it opens for whoever comes, as soon as that was celebrated.</summary>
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
