using System.Numerics;

namespace Pawnhollow;

/// <summary>Marks a promotion cell with a rotating card that has a pawn on either side.</summary>
/// <param name="front">The side that is shown first.</param>
/// <param name="back">The other side.</param>
public sealed class PawnPromotion(GameObject front, GameObject back) : Component
{
    /// <summary>Seconds for a quarter of a turn.</summary>
    public double RotateDuration { get; init; } = 2;

    protected override void OnCreated()
    {
        GameObject.Add(front);
        GameObject.Add(back);
    }

    protected override void OnStarted()
    {
        foreach (var side in (GameObject[])[front, back])
        {
            if (side.FindBelow<BoardPieceAnimator>(includeInactive: true) is { } pawn) pawn.Mood = Mood.Happy;
        }
        _ = Run(Turn);
    }

    private async Task Turn()
    {
        while (true)
        {
            (front.Active, back.Active) = (true, false);
            await Scale(1, 0, Ease.QuadIn);
            (front.Active, back.Active) = (false, true);
            await Scale(0, 1, Ease.QuadOut);
            await Scale(1, 0, Ease.QuadIn);
            (front.Active, back.Active) = (true, false);
            await Scale(0, 1, Ease.QuadOut);
        }
    }

    private async Task Scale(float from, float to, Ease ease) =>
        await Tween(RotateDuration, ease, t => GameObject.Scale = new Vector2(from + (to - from) * t, 1));
}
