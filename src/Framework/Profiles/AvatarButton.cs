using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>A round button with the avatar of a profile and its name on the lower edge. The avatar laughs while it is pressed.</summary>
/// <example><code>new AvatarButton("robot", () => Play(child), 144) { Caption = "Oskar" }</code></example>
public sealed class AvatarButton : Element
{
    private const string Ring = "interface/children#face-ring";
    private const string ChosenRing = "interface/children#chosen-face-ring";

    /// <summary>Width of the ring in its drawing, and the share of it that the avatar fills.</summary>
    private const float DrawnWidth = 132;
    private const float AvatarShare = 112 / DrawnWidth;

    /// <summary>
    /// Extra height of the ring for its lower rim, and how far the avatar sinks when it is pressed, both as a share of the width.
    /// </summary>
    private const float RimHeight = 4 / DrawnWidth;
    private const float PressedShift = 6 / DrawnWidth;

    /// <summary>Smallest gap between two names: the width of a letter.</summary>
    private const float NameGap = 12;

    private readonly Button ring;
    private readonly Image picture = new() { Touchable = false };
    private readonly NameTag tag = new();
    private (string? Face, bool IsHappy)? shown;

    /// <param name="face">Name of the avatar.</param>
    /// <param name="clicked">Called on a click.</param>
    /// <param name="width">Width of the ring.</param>
    /// <param name="name">Object name, for code and tests. Default: the avatar.</param>
    public AvatarButton(string? face = null, Action? clicked = null, float width = DrawnWidth, string? name = null) : base((name ?? face) + " face")
    {
        Face = face;
        ring = new Button(Ring, clicked: clicked, name: name ?? face);
        this.Sized(width, width * (1 + RimHeight));
        this.Holding(ring.Fill(), picture, tag);
    }

    public string? Face { get; set; }

    /// <summary>Name of the profile. If it is empty, the name tag is hidden.</summary>
    public string Caption { get => tag.Text; set => tag.Text = value; }

    /// <summary>Distance to the next avatar in the row. The name stays so short that it never touches the next one.</summary>
    public float Spacing
    {
        get;
        init
        {
            field = value;
            Resized();
        }
    }

    public event Action Clicked { add => ring.Clicked += value; remove => ring.Clicked -= value; }

    /// <summary>Shows the laughing avatar even if it is not pressed.</summary>
    public bool IsHappy { get; set; }

    /// <summary>Shows a golden ring.</summary>
    public bool IsChosen { get => ring.Picture == ChosenRing; set => ring.Picture = value ? ChosenRing : Ring; }

    protected override Vector2 Measure(float? width) => new(DrawnWidth, DrawnWidth * (1 + RimHeight));

    protected override void LateUpdate()
    {
        var isDown = ring.TouchArea.IsHeld && ring.TouchArea.IsHovered && ring.IsUsable;
        if (shown != (Face, IsHappy || isDown))
        {
            shown = (Face, IsHappy || isDown);
            picture.Picture = Game.Content.Get<Picture>(Avatars.PictureOf(Face, shown.Value.IsHappy));
        }
        picture.Shift = new Vector2(0, isDown && !IsChosen ? -PressedShift * Width : 0);
        picture.Opacity = ring.IsLocked ? 0.5f : 1;
    }

    protected override void Resized()
    {
        picture.Sized(Width * AvatarShare, Width * AvatarShare).At(Anchor.Middle, 0, Width * 5 / DrawnWidth);
        tag.MaxWidth = Spacing > 0 ? Spacing - NameGap : Width * 1.28f;
        tag.FontSize = Math.Clamp(Width * 0.17f, 22, 28);
        tag.At(Anchor.Bottom, 0, -Width * 0.14f);
    }
}
