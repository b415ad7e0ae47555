namespace Pawnhollow.Content;

/// <summary>The last gate of the snow. Nobody is left to lock it: it opens when the child comes, after a moment of joy.</summary>
[Stored("UnlockedGate")]
public sealed class UnlockedGate : ChapterExitGate
{
    /// <summary>While everybody is glad, the game rests.</summary>
    private const double Joy = 2;

    protected override void Update()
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
