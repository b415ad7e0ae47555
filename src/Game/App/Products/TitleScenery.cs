using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>The lawn before the hollow, behind everything with which the game begins, in any shape of window.</summary>
public static class TitleScenery
{
    /// <summary>The colour of the lawn, for the part of the window that the drawing does not reach.</summary>
    public static readonly SKColor Grass = new(0x98, 0xbd, 0x62);

    private const string Drawing = "screens/title#title-";

    /// <summary>The land behind the friend who looks out of the hollow, and what he hides behind.</summary>
    private static readonly string[] Behind = ["air", "far", "hollow"];
    private static readonly string[] Before = ["hiding-place", "meadow"];

    /// <summary>All of that in one picture, which is drawn faster.</summary>
    private const string Country = "country";

    /// <summary>How much higher the land stands in a window that is higher than wide.</summary>
    private const float Raised = 141;

    /// <summary>The names of its pictures, for those who have them painted before anybody sees it.</summary>
    /// <param name="game">Has a window of some shape.</param>
    /// <param name="isHiding">Whether a friend looks out of the hollow.</param>
    public static IEnumerable<string> Pictures(Game game, bool isHiding = false)
    {
        var isUpright = game.Display.Size.Width < game.Display.Size.Height;
        string[] lawn = isUpright ? ["lawn-upright"] : ["lawn", "bushes", "front"];
        string[] country = isHiding ? [.. Behind, .. Before] : [Country];
        return [.. new[] { "sky", "stalk" }.Concat(country).Concat(lawn).Select(layer => Drawing + layer)];
    }

    /// <summary>What the hollow is called, between the buttons at both sides, or below them where the window is high.</summary>
    public static Image MakeName() => new Image("interface/name", "name").For(name => name.Sized(764, 232).At(Anchor.Top, 2, -26),
        standard: name => name.Sized(666, 202).At(Anchor.Top, 2, HangsLow(name) ? 138 : -22), portrait: name => name.Sized(720, 219).At(Anchor.Top, 0, 150));

    /// <summary>
    /// The vines on which the name hangs where it <see cref="HangsLow"/>, or the window is high. Elsewhere they are above the window.
    /// </summary>
    public static Image MakeVines() => new Image("interface/name-vines", "vines").For(vines => vines.Sized(720, 156).At(Anchor.Top, 0, -300),
        standard: vines => vines.Sized(666, 144).At(Anchor.Top, 2, HangsLow(vines) ? 0 : -300),
        portrait: vines => vines.Sized(720, 156).At(Anchor.Top, 0, 0));

    /// <summary>The stalk on which the flower grows.</summary>
    public static FixedSizeImage MakeStalk() => new(Drawing + "stalk");

    /// <summary>Those who live in the hollow, at their places: first those who stand behind the flower, then those before it.</summary>
    public static (CharacterElement[] Behind, CharacterElement[] Before) MakeFriends() => (
        [
            new CharacterElement("rook", 0.74f).StandAt((-310, 164), (-228, 161), (-181, 335)),
            new CharacterElement("bishop", 0.74f).StandAt((310, 168), (232, 161), (200, 335)),
        ],
        [
            new CharacterElement("pawn", 0.78f).StandAt((-404, 74), (-324, 68), (-239, 156)),
            new CharacterElement("king", 0.8f).StandAt((-216, 68), (-156, 68), (-93, 153)),
            new CharacterElement("queen", 0.8f).StandAt((200, 68), (162, 68), (110, 153)),
            new CharacterElement("knight", 0.78f).StandAt((416, 72), (331, 68), (260, 153)),
        ]);

    /// <summary>Whether the name hangs lower, as in half a screen: there would be nothing but sky between it and the flower.</summary>
    public static bool HangsLow(Element element) => element.Canvas!.SpareHeight > 160;

    /// <param name="guests">Who stands on the lawn, and what grows there.</param>
    /// <param name="hidden">Who looks out of the hollow.</param>
    public static Canvas Make(IEnumerable<Element> guests, Element? hidden = null) =>
        new Canvas("Land", -1).Holding(Layers(guests, hidden));

    /// <summary>The same land on a sheet of its own, over whatever else is there.</summary>
    public static Group MakeSheet() => new Group("Land") { Solid = true }.Holding(Layers([], null));

    private static IEnumerable<Element> Layers(IEnumerable<Element> guests, Element? hidden) =>
    [
        new Image(Drawing + "sky").For(sky => sky.Fill(-400, 0, -400, 250), portrait: sky => sky.Fill(-400, 0, -400, 250 + Raised)),
        new Group("Far").Holding(hidden is null ? [Layer(Country)] : [.. Behind.Select(Layer), hidden, .. Before.Select(Layer)])
            .Holding(Layer("left"), Layer("right"))
            .For(far => far.Fill(), portrait: far => far.Fill(0, -Raised, 0, Raised)),
        Layer("bushes").For(bushes => bushes.Faded(1), portrait: bushes => bushes.Faded(0)),
        Layer("lawn").For(lawn => Narrowed(lawn.Faded(1), 1), standard: lawn => Narrowed(lawn.Faded(1), 0.83f),
            portrait: lawn => lawn.Faded(0)),
        Put("lawn-upright", -320, 464).For(lawn => lawn.Faded(0), portrait: lawn => lawn.Faded(1)),
        .. guests,
        Layer("front").For(front => front.Faded(1), standard: front => front.Faded(0)),
    ];

    /// <summary>A picture that was drawn for the whole window.</summary>
    private static FixedSizeImage Layer(string name) => Put(name, -Units.ReferenceSize.X / 2, Units.ReferenceSize.Y);

    private static FixedSizeImage Put(string name, float x, float y) => new FixedSizeImage(Drawing + name).At(Anchor.Bottom, x, y);

    /// <summary>Makes the squares of the lawn narrower, for a window that is less wide.</summary>
    private static FixedSizeImage Narrowed(FixedSizeImage lawn, float width)
    {
        lawn.GameObject.Scale = new Vector2(width, 1);
        return lawn.At(Anchor.Bottom, -Units.ReferenceSize.X / 2 * width, Units.ReferenceSize.Y);
    }
}
