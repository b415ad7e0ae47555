using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>
/// A name on a paper label. A name that is too long ends with an ellipsis or scrolls sideways. Without a name, the label is invisible.
/// </summary>
public sealed class NameTag : Element
{
    private const float SidePadding = 10;
    private const float TagHeight = 37;
    private const float MinTagWidth = 64;

    /// <summary>Scroll speed in canvas units per second, slow enough for children who have just learned to read.</summary>
    private const float Speed = 36;

    /// <summary>Seconds for which a scrolling name pauses at each end.</summary>
    private const float PauseTime = 1.4f;

    private readonly Label label = new(fontSize: 26) { Touchable = false };
    private readonly Image background = new("label") { Touchable = false };
    private readonly Group window = new("Window") { Clips = true, Touchable = false };
    private double createdAt;

    public NameTag() : base("Name") =>
        this.Holding(background.Fill(), window.Fill(SidePadding - 2, 0, SidePadding - 2, 0).Holding(label.At(Anchor.Middle, 0, 2)));

    public string Text
    {
        get;
        set
        {
            field = value;
            InvalidateLayout();
        }
    } = "";

    /// <summary>Names with more characters are shortened.</summary>
    public int MaxLength { get; init; } = NameValidator.ShortLength;

    /// <summary>Whether a name that is too long scrolls instead of being shortened.</summary>
    public bool Scrolls { get; init; }

    public float FontSize { get => label.FontSize; set => label.FontSize = value; }

    public float MaxWidth
    {
        get;
        set
        {
            field = value;
            InvalidateLayout();
        }
    } = 220;

    private bool TooWide => label.PreferredWidth + 2 * SidePadding > MaxWidth;

    protected override void OnCreated()
    {
        base.OnCreated();
        createdAt = Game.Clock.RealTime;
    }

    protected override void LateUpdate()
    {
        var hidden = Scrolls ? Math.Max(0, label.PreferredWidth - window.Width) : 0;
        label.Shift = new Vector2(hidden > 0 ? hidden * (0.5f - GetScrollPosition(hidden / Speed)) : 0, 0);
    }

    protected override Vector2 Measure(float? width)
    {
        var maxLength = Scrolls ? int.MaxValue : MaxLength;
        do label.Text = NameValidator.Shorten(Text, maxLength);
        while (!Scrolls && TooWide && --maxLength > 0);
        background.Opacity = label.Opacity = label.Text.Length > 0 ? 1 : 0;
        return new Vector2(Math.Clamp(label.PreferredWidth + 2 * SidePadding, MinTagWidth, Math.Max(MinTagWidth, MaxWidth)), TagHeight);
    }

    /// <summary>
    /// Returns the scroll position: from 0 to 1 and back, with a pause at each end. One way takes <paramref name="duration"/> seconds.
    /// </summary>
    private float GetScrollPosition(float duration)
    {
        var cycle = 2 * (PauseTime + duration);
        var time = (float)((Game.Clock.RealTime - createdAt) % cycle);
        return Math.Clamp(Math.Min(time - PauseTime, cycle - time) / duration, 0, 1);
    }
}
