namespace Pawnhollow.Content;

/// <summary>The last gate of the snow. Opens when the child comes, as soon as that was celebrated: nobody is left to lock it.</summary>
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
