using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>A child on the lawn: a flower, of which its face is the head. It is in bloom when it played last.</summary>
public sealed class ChildFlower : Element
{
    /// <summary>For a ring of this width leaves and petals were drawn, on a square so large.</summary>
    private const float Drawn = 184;
    private const float DrawnLeaves = 340;

    /// <summary>Above the middle of the head there is room for its leaves.</summary>
    private const float Reach = 158 / Drawn;

    /// <summary>The leaves on the ground hang so far below the foot.</summary>
    private const float BelowFoot = 18;

    private readonly Image petals = new("interface/family#head-petals") { Touchable = false };

    /// <param name="head">What is touched.</param>
    /// <param name="ring">How wide that is.</param>
    /// <param name="high">From the ground to the tip of its uppermost leaf.</param>
    /// <param name="isInBloom">Whether it has petals.</param>
    /// <param name="stands">Whether it stands on the ground.</param>
    public ChildFlower(Element head, float ring, float high, bool isInBloom = false, bool stands = true) : base("Flower of " + head.GameObject.Name)
    {
        var (size, middle) = (ring / Drawn, high - Reach * ring);
        var leaves = DrawnLeaves * size;
        petals.GameObject.Scale = new Vector2(isInBloom ? 1 : 0);
        this.Sized(ring, high);
        if (stands)
        {
            this.Holding(
                new Image("interface/family#stem") { Touchable = false }.Sized(28 * size, middle).At(Anchor.Bottom),
                new Image("interface/family#stem-foot") { Touchable = false }.Sized(160 * size, 67 * size).At(Anchor.Bottom, 0, -BelowFoot * size * 0.8f));
        }
        this.Holding(
            new Image("interface/family#head-leaves") { Touchable = false }.Sized(leaves, leaves).At(Anchor.Bottom, 0, middle - leaves / 2),
            petals.Sized(leaves, leaves).At(Anchor.Bottom, 0, middle - leaves / 2),
            head.At(Anchor.Bottom, 0, middle - ring / 2));
    }

    /// <summary>Its petals open.</summary>
    public Routine Bloom() => Run(async () =>
        await RealTween(0.25, Ease.BackOut, t => petals.GameObject.Scale = Vector2.Max(petals.GameObject.Scale, new Vector2(t))));
}
