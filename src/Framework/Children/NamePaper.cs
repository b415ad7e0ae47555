using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>A name on a small piece of paper. What is too long for it ends with three dots. Without a name it is not there.</summary>
public sealed class NamePaper : Element
{
    private const float Sides = 15;
    private const float High = 37;
    private const float Narrowest = 64;

    private readonly Label label = new(fontSize: 26) { Touchable = false };
    private readonly Image ground = new("label") { Touchable = false };

    public NamePaper() : base("Name") => this.Holding(ground.Fill(), label.At(Anchor.Middle, 0, 2));

    public string Text
    {
        get;
        set
        {
            field = value;
            Refit();
        }
    } = "";

    /// <summary>So many signs of it are shown, if there is room.</summary>
    public int MostSigns { get; init; } = 15;

    public float FontSize { get => label.FontSize; set => label.FontSize = value; }

    public float Widest
    {
        get;
        set
        {
            field = value;
            Refit();
        }
    } = 220;

    protected override Vector2 Measure(float? width)
    {
        var most = MostSigns;
        do label.Text = NameRule.Shorten(Text, most);
        while (TooWide && --most > 0);
        ground.Opacity = label.Opacity = label.Text.Length > 0 ? 1 : 0;
        return new Vector2(Math.Max(Narrowest, label.PreferredWidth + 2 * Sides), High);
    }

    private bool TooWide => label.PreferredWidth + 2 * Sides > Widest;
}
