using System.Numerics;

namespace Pawnhollow;

/// <summary>A bud that tells of something new. When that has been seen, it blooms away.</summary>
public sealed class NewItemBadge : Group
{
    private const double BloomingTime = 0.35;

    /// <summary>How much it grows before it is gone.</summary>
    private const float Bloom = 0.6f;

    private float seen;

    public NewItemBadge() : base("New")
    {
        Add(new Image("sign-new").Fill());
        this.Sized(44, 40);
        (Opacity, Touchable, IsFree) = (0, false, true);
    }

    public bool Shown { get; set; }

    protected override void LateUpdate()
    {
        var wanted = Shown ? 1f : 0;
        if (seen == wanted) return;
        var change = (float)(Game.Clock.RealDelta / BloomingTime);
        seen = Math.Clamp(Shown ? seen + change : seen - change, 0, 1);
        Opacity = Shown ? 1 : seen;
        GameObject.Scale = new Vector2(Shown ? Easing.BackOut(seen, 0, 1, 1) : 1 + Bloom * (1 - seen));
    }
}
