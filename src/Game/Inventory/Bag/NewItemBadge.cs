using System.Numerics;

namespace Pawnhollow;

/// <summary>A badge in the shape of a bud that marks a new item. Grows and fades out when hidden.</summary>
public sealed class NewItemBadge : Group
{
    private const double BloomingTime = 0.35;

    /// <summary>Growth during the fade-out.</summary>
    private const float Bloom = 0.6f;

    private float progress;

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
        if (progress == wanted) return;
        var change = (float)(Game.Clock.RealDelta / BloomingTime);
        progress = Math.Clamp(Shown ? progress + change : progress - change, 0, 1);
        Opacity = Shown ? 1 : progress;
        GameObject.Scale = new Vector2(Shown ? Easing.BackOut(progress, 0, 1, 1) : 1 + Bloom * (1 - progress));
    }
}
