using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>
/// A name on a small piece of paper. What is too long for it ends with three dots, or glides past. Without a name it is not there.
/// </summary>
public sealed class NameTag : Element
{
    private const float Sides = 10;
    private const float High = 37;
    private const float Narrowest = 64;

    /// <summary>In canvas units a second, slow enough for those who have just learned to read.</summary>
    private const float Speed = 36;

    /// <summary>So many seconds it rests at either end.</summary>
    private const float Rest = 1.4f;

    private readonly Label label = new(fontSize: 26) { Touchable = false };
    private readonly Image ground = new("label") { Touchable = false };
    private readonly Group window = new("Window") { Clips = true, Touchable = false };
    private double bornAt;

    public NameTag() : base("Name") => this.Holding(ground.Fill(), window.Fill(Sides - 2, 0, Sides - 2, 0).Holding(label.At(Anchor.Middle, 0, 2)));

    public string Text
    {
        get;
        set
        {
            field = value;
            InvalidateLayout();
        }
    } = "";

    /// <summary>Whether a long name is shown whole, by and by.</summary>
    public bool Glides { get; init; }

    public float FontSize { get => label.FontSize; set => label.FontSize = value; }

    public float Widest
    {
        get;
        set
        {
            field = value;
            InvalidateLayout();
        }
    } = 220;

    private bool TooWide => label.PreferredWidth + 2 * Sides > Widest;

    protected override void OnCreated()
    {
        base.OnCreated();
        bornAt = Game.Clock.RealTime;
    }

    protected override void LateUpdate()
    {
        var hidden = Glides ? Math.Max(0, label.PreferredWidth - window.Width) : 0;
        label.Shift = new Vector2(hidden > 0 ? hidden * (0.5f - Gone(hidden / Speed)) : 0, 0);
    }

    protected override Vector2 Measure(float? width)
    {
        var most = Glides ? int.MaxValue : NameValidator.Shown;
        do label.Text = NameValidator.Shorten(Text, most);
        while (!Glides && TooWide && --most > 0);
        ground.Opacity = label.Opacity = label.Text.Length > 0 ? 1 : 0;
        return new Vector2(Math.Clamp(label.PreferredWidth + 2 * Sides, Narrowest, Math.Max(Narrowest, Widest)), High);
    }

    /// <summary>The share of the way that is behind it, there and back again.</summary>
    private float Gone(float way)
    {
        var round = 2 * (Rest + way);
        var time = (float)((Game.Clock.RealTime - bornAt) % round);
        return Math.Clamp(Math.Min(time - Rest, round - time) / way, 0, 1);
    }
}
