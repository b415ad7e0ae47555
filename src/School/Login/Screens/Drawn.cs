using Pawnhollow.Localisation;

namespace Pawnhollow.School;

/// <summary>Puts things where they were drawn: the numbers are those of a picture of 1280 x 720, from its upper left corner.</summary>
internal static class Drawn
{
    /// <summary>As the name and its vines were drawn.</summary>
    private const float NameWide = 764;
    private const float NameHigh = 232;
    private const float VinesHigh = 166;
    private const float VinesOverlap = 6;

    /// <summary>Puts the middle of an element at a place of the drawing, in windows of any width.</summary>
    public static T On<T>(this T element, float x, float y) where T : Element =>
        element.AboveLawn(x - Units.ReferenceSize.X / 2, Units.ReferenceSize.Y - y);

    /// <summary>
    /// Puts the middle of an element so far to the right of that of the window, and so far above its lower edge, from which all that grows
    /// there is measured.
    /// </summary>
    public static T AboveLawn<T>(this T element, float x, float high) where T : Element
    {
        element.At(Anchor.Middle);
        element.AnchorMin = element.AnchorMax = Anchor.Bottom;
        element.AnchoredPosition = new(x, high);
        return element;
    }

    /// <summary>The name of the game. Its vines reach the upper edge of the window, however low it hangs.</summary>
    public static Image MakeName() => new Image("interface/name", "name").Holding(new Image("interface/name-vines"), new Image("interface/name-vines"));

    /// <param name="name">Made by <see cref="MakeName"/>.</param>
    /// <param name="wide">How wide it is.</param>
    /// <param name="x">How far to the right of the middle.</param>
    /// <param name="down">How far below the upper edge.</param>
    public static Image Hang(this Image name, float wide, float x, float down)
    {
        var size = wide / NameWide;
        foreach (var (number, vines) in name.GameObject.AllBelow<Image>().Where(one => one != name).Index())
            vines.Sized(wide, VinesHigh * size).At(Anchor.Top, 0, -(number + 1) * (VinesHigh - VinesOverlap) * size);
        return name.Sized(wide, NameHigh * size).At(Anchor.Top, x, down);
    }

    /// <summary>Words on a slip of paper, as large as it needs.</summary>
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

    /// <summary>Drawn smaller as a whole where it would be wider than that: names come from the school, and can be long.</summary>
    public static Row AtMost(this Row paper, float widest) => paper.Scaled(Math.Min(1, widest / Math.Max(paper.Width, 1)));

    /// <summary>Says where children could be that none is here yet. A touch leads to them.</summary>
    public static Group Invitation(Action touched)
    {
        var touches = new TouchArea();
        touches.Clicked += _ => touched();
        return new Group("invitation").With(touches).Fill().Holding(
            new Label(fontSize: 30) { Colour = InterfaceColours.Cream, Touchable = false }.Localized("Pebblecap.Profiles.Empty").At(Anchor.Middle).FillWidth(12, 12));
    }

    /// <summary>A button with words on a small label below it.</summary>
    public static Column WithLabel(Button button, string text) => new(4, text + " column")
    {
        button,
        new Row(0) { new Image("label") { IsFree = true, Touchable = false }.Fill(), new Label(fontSize: 22) { Touchable = false }.Localized(text) }.Padded(14, 6),
    };
}
