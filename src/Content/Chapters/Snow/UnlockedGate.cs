namespace Pawnhollow.Content;

/// <summary>The last gate of the snow. The villain can't lock it any more: it opens when the player comes, after the celebration.</summary>
[Stored("UnlockedGate")]
public sealed class UnlockedGate : ChapterExitGate
{
    protected override void Update()
    {
        if (IsReached || Visitor is null) return;
        Celebrate();
        _ = Run(async () =>
        {
            await Seconds(OpeningDelay);
            await Open();
        });
    }
}
