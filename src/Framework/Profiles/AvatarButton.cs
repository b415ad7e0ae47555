using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>A face in a wooden ring, with the name of the child on its lower edge. Touched, it laughs.</summary>
/// <example><code>new AvatarButton("robot", () => Play(child), 144) { Says = "Oskar" }</code></example>
public sealed class AvatarButton : Element
{
    private const string Ring = "interface/children#face-ring";
    private const string ChosenRing = "interface/children#chosen-face-ring";

    /// <summary>How large it was drawn, and how much of that is the face.</summary>
    private const float Drawn = 132;
    private const float FaceShare = 112 / Drawn;

    /// <summary>The ring is a little higher than wide, since it has a lip; the middle of the face lies higher than its own.</summary>
    private const float Lip = 4 / Drawn;
    private const float Depth = 6 / Drawn;

    private readonly Button ring;
    private readonly Image picture = new() { Touchable = false };
    private readonly NameTag tag = new();
    private (string? Face, bool IsHappy)? shown;

    /// <param name="face">The name of the face.</param>
    /// <param name="clicked">What a touch does for good.</param>
    /// <param name="width">The width of its ring.</param>
    /// <param name="name">By which code and tests find it; otherwise its face.</param>
    public AvatarButton(string? face = null, Action? clicked = null, float width = Drawn, string? name = null) : base((name ?? face) + " face")
    {
        Face = face;
        ring = new Button(Ring, clicked: clicked, name: name ?? face);
        this.Sized(width, width * (1 + Lip));
        this.Holding(ring.Fill(), picture, tag);
    }

    public string? Face { get; set; }

    /// <summary>What the child is called. Without a name there is no paper.</summary>
    public string Caption { get => tag.Text; set => tag.Text = value; }

    /// <summary>How wide its name may be where there is more room than over the ring.</summary>
    public float RoomForName
    {
        get;
        init
        {
            field = value;
            Resized();
        }
    }

    public event Action Clicked { add => ring.Clicked += value; remove => ring.Clicked -= value; }

    /// <summary>Laughs also while it is not touched.</summary>
    public bool IsHappy { get; set; }

    /// <summary>It wears gold.</summary>
    public bool IsChosen { get => ring.Look == ChosenRing; set => ring.Look = value ? ChosenRing : Ring; }

    /// <summary>It looks as one that can't be touched, though it can.</summary>
    public bool IsPale { get; set; }

    protected override Vector2 Measure(float? width) => new(Drawn, Drawn * (1 + Lip));

    protected override void LateUpdate()
    {
        var isDown = ring.Touches.IsHeld && ring.Touches.IsHovered && ring.IsUsable;
        if (shown != (Face, IsHappy || isDown))
        {
            shown = (Face, IsHappy || isDown);
            picture.Picture = Game.Content.Get<Picture>(Avatars.PictureOf(Face, shown.Value.IsHappy));
        }
        picture.Shift = new Vector2(0, isDown && !IsChosen ? -Depth * Width : 0);
        picture.Opacity = IsPale || ring.IsLocked ? 0.5f : 1;
    }

    protected override void Resized()
    {
        picture.Sized(Width * FaceShare, Width * FaceShare).At(Anchor.Middle, 0, Width * 5 / Drawn);
        tag.Widest = Math.Max(Width * 1.28f, RoomForName);
        tag.FontSize = Math.Clamp(Width * 0.18f, 22, 28);
        tag.At(Anchor.Bottom, 0, -Width * 0.14f);
    }
}
