using Pawnhollow.Localisation;

namespace Pawnhollow.School;

/// <summary>
/// Helpers for the layout of the login screens and the main menu. Elements are placed by the coordinates of the design drawings: 1280 x 720
/// pixels, from the top left corner.
/// </summary>
internal static class Drawn
{
    /// <summary>Width of the logo and its vines in their picture.</summary>
    private const float NameWide = 764;

    /// <summary>Height of the logo in its picture.</summary>
    private const float NameHigh = 232;

    /// <summary>Height of the vines in their picture.</summary>
    private const float VinesHigh = 166;

    /// <summary>How far the vines overlap what hangs below them.</summary>
    private const float VinesOverlap = 6;

    /// <summary>Centres an element on a point of the drawing, measured from the bottom centre of the window, whatever its size.</summary>
    public static T On<T>(this T element, float x, float y) where T : Element =>
        element.AboveLawn(x - Units.ReferenceSize.X / 2, Units.ReferenceSize.Y - y);

    /// <summary>
    /// Centres an element on a point that lies <paramref name="x"/> to the right of the window's centre and <paramref name="height"/> above
    /// its lower edge. The scenery is measured from that edge, too.
    /// </summary>
    public static T AboveLawn<T>(this T element, float x, float height) where T : Element
    {
        element.At(Anchor.Middle);
        element.AnchorMin = element.AnchorMax = Anchor.Bottom;
        element.AnchoredPosition = new(x, height);
        return element;
    }

    /// <summary>Creates the logo of the game. Its vines reach the top of the window, however low it hangs.</summary>
    public static Image MakeName() => new Image(name: "name") { KeepsShape = true }.With(new GameTitle())
        .Holding(new Image("interface/name-vines"), new Image("interface/name-vines"));

    /// <param name="name">The logo, created by <see cref="MakeName"/>.</param>
    /// <param name="width">Width of the logo.</param>
    /// <param name="x">Distance from the centre, to the right.</param>
    /// <param name="down">Distance from the top of the window.</param>
    public static Image Hang(this Image name, float width, float x, float down)
    {
        var size = width / NameWide;
        foreach (var (number, vines) in name.GameObject.AllBelow<Image>().Where(one => one != name).Index())
            vines.Sized(width, VinesHigh * size).At(Anchor.Top, 0, -(number + 1) * (VinesHigh - VinesOverlap) * size);
        return name.Sized(width, NameHigh * size).At(Anchor.Top, x, down);
    }

    /// <summary>Creates a localised text on a paper label that fits its size.</summary>
    public static Row Paper(string text, float fontSize, params object[] arguments)
    {
        var paper = new Row(0, text)
        {
            new Image("paper", "Ground") { IsFree = true }.Fill(),
            new Label(fontSize: fontSize).Localized(text, arguments),
        }.Padded(36, 13);
        paper.SizeChanged += paper.Rearrange;
        return paper;
    }

    /// <summary>Scales a paper label down to a maximum width, because names and translations can be long.</summary>
    public static Row AtMost(this Row paper, float maxWidth) => paper.Scaled(Math.Min(1, maxWidth / Math.Max(paper.Width, 1)));

    /// <summary>Breaks the text of a paper label into lines of a maximum width.</summary>
    public static Row Wrap(this Row paper, float width)
    {
        foreach (var label in paper.Elements.OfType<Label>()) label.Wide(Math.Min(label.PreferredWidth, width));
        return paper;
    }

    /// <summary>Adds a small label below a button.</summary>
    public static Column WithLabel(Button button, string text) => new(4, text + " column")
    {
        button,
        new Row(0)
        {
            new Image("label") { IsFree = true, Touchable = false }.Fill(),
            new Label(fontSize: 22) { Touchable = false }.Localized(text),
        }.Padded(14, 6),
    };
}
