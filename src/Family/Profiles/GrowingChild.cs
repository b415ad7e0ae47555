using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>
/// The plant beside the form for a new profile: a seedling for the name, a bud for the age, and at last a flower with the avatar.
/// </summary>
public sealed class GrowingChild : Group
{
    private const float Ground = 30;

    private readonly Group plant = new("Plant");
    private PrimaryButton? head;

    public GrowingChild() : base("New child") => this.Sized(340, 500).Holding(new Image("interface/family#soil").At(Anchor.Bottom, 4, 4), plant);

    /// <summary>Shows the plant for a step of the form: 0, 1 or 2.</summary>
    public void Grow(int step)
    {
        plant.GameObject.ClearChildren();
        head = step == 0 ? null : new PrimaryButton(ring: step == 1 ? 112 : 150, name: "new child") { Locked = true, Touchable = false };
        if (head is null) plant.Add(new Image("interface/family#seedling").At(Anchor.Bottom, 0, Ground));
        else
        {
            var height = step == 1 ? 214 : 250;
            plant.Holding(
                new Image("interface/family#stem").Sized(28, height).At(Anchor.Bottom, 0, Ground),
                new Image("interface/family#stem-foot").Sized(200, 84).At(Anchor.Bottom, 0, Ground - 18),
                head.At(Anchor.Bottom, 0, Ground + height - head.Height / 2));
        }
        plant.Pivot = Anchor.Bottom;
        _ = Run(async () => await RealTween(0.3, Ease.BackOut, t => plant.GameObject.Scale = new Vector2(0.8f + 0.2f * t)));
    }

    /// <summary>Opens the flower with a laughing avatar, or closes it if that is null.</summary>
    public void Bloom(string? face)
    {
        if (head is null) return;
        if (face is not null) head.Portrait = Avatars.PictureOf(face, isHappy: true);
        head.Locked = face is null;
    }
}
