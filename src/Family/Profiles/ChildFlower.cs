using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>A profile as a flower whose head is the child's face. It has petals if that child played last.</summary>
public sealed class ChildFlower : Element
{
    /// <summary>Width of the ring for which the leaves and petals were drawn.</summary>
    private const float DrawnRing = 184;

    /// <summary>Width of the square picture of the leaves, and of that of the petals.</summary>
    private const float DrawnLeaves = 340;

    /// <summary>Space above the centre of the head for its leaves, as a share of the ring width.</summary>
    private const float LeafReach = 158 / DrawnRing;

    /// <summary>How far the leaves on the ground reach below the foot of the stem.</summary>
    private const float FootOverhang = 18;

    private readonly Image petals = new("interface/family#head-petals") { Touchable = false };
    private readonly Element head;
    private CrownCounter? counter;

    /// <param name="head">The button with the face.</param>
    /// <param name="ring">Its width.</param>
    /// <param name="height">Height from the ground to the tip of the uppermost leaf.</param>
    /// <param name="isInBloom">Whether it has petals.</param>
    public ChildFlower(Element head, float ring, float height, bool isInBloom = false) : base("Flower of " + head.GameObject.Name)
    {
        this.head = head;
        var (size, middle) = (ring / DrawnRing, height - LeafReach * ring);
        var leaves = DrawnLeaves * size;
        petals.GameObject.Scale = new Vector2(isInBloom ? 1 : 0);
        this.Sized(ring, height).Holding(
            new Image("interface/family#stem") { Touchable = false }.Sized(28 * size, middle).At(Anchor.Bottom),
            new Image("interface/family#stem-foot") { Touchable = false }.Sized(160 * size, 67 * size).At(Anchor.Bottom, 0, -FootOverhang * size * 0.8f),
            new Image("interface/family#head-leaves") { Touchable = false }.Sized(leaves, leaves).At(Anchor.Bottom, 0, middle - leaves / 2),
            petals.Sized(leaves, leaves).At(Anchor.Bottom, 0, middle - leaves / 2),
            head.At(Anchor.Bottom, 0, middle - ring / 2));
    }

    /// <summary>Crowns to show on the leaves above the face; null for none.</summary>
    public int? Crowns
    {
        get;
        set
        {
            if (value == field) return;
            field = value;
            counter?.GameObject.Destroy();
            counter = value is { } crowns ? new CrownCounter(crowns) : null;
            if (counter is not null) Add(counter.At(Anchor.Top));
        }
    }

    /// <summary>Whether a finger is on the head.</summary>
    public bool IsHeld => head.GameObject.AllBelow<TouchArea>().Any(area => area.IsHeld);

    /// <summary>Shows the current name, avatar and crowns of the profile.</summary>
    public void Refresh(ProfileListItem child)
    {
        if (head is AvatarButton face) (face.Face, face.Caption) = (child.Face, child.Name);
        Crowns = child.Crowns;
    }

    /// <summary>Opens the petals.</summary>
    public Routine Bloom() => Run(async () =>
        await RealTween(0.25, Ease.BackOut, t => petals.GameObject.Scale = Vector2.Max(petals.GameObject.Scale, new Vector2(t))));
}
