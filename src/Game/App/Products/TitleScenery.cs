using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>The background of the title screen and other start screens, for windows of any shape.</summary>
public static class TitleScenery
{
    /// <summary>Colour of the lawn, for parts of the window that the drawing does not cover.</summary>
    public static readonly SKColor Grass = new(0x98, 0xbd, 0x62);

    private const string Drawing = "screens/title#title-";

    /// <summary>Layers behind the character that looks out of the hollow.</summary>
    private static readonly string[] Behind = ["air", "far", "hollow"];

    /// <summary>Layers in front of that character.</summary>
    private static readonly string[] Before = ["hiding-place", "meadow"];

    /// <summary>
    /// One picture of all layers of the landscape. It is faster to draw, and used if no character looks out of the hollow.
    /// </summary>
    private const string MergedLayers = "country";

    /// <summary>How much higher the landscape is in a portrait window.</summary>
    private const float PortraitOffset = 141;

    /// <summary>Names of all pictures, to load them ahead.</summary>
    /// <param name="game">The shape of its window decides which pictures are needed.</param>
    /// <param name="isHiding">Whether a character looks out of the hollow.</param>
    public static IEnumerable<string> Pictures(Game game, bool isHiding = false)
    {
        var isUpright = game.Display.Size.Width < game.Display.Size.Height;
        string[] lawn = isUpright ? ["lawn-upright"] : ["left", "right", "lawn", "bushes", "front"];
        string[] country = isHiding ? [.. Behind, .. Before] : [MergedLayers];
        return [.. new[] { "sky", "stalk" }.Concat(country).Concat(lawn).Select(layer => Drawing + layer)];
    }

    /// <summary>The logo, between the buttons at both sides, or below them in a portrait window.</summary>
    public static Image MakeName() => new Image("interface/name", "name").For(name => name.Sized(764, 232).At(Anchor.Top, 2, -26),
        standard: name => name.Sized(666, 202).At(Anchor.Top, 2, HangsLow(name) ? 138 : -22), portrait: name => name.Sized(720, 219).At(Anchor.Top, 0, 150));

    /// <summary>
    /// The vines on which the logo hangs in a portrait window or if it <see cref="HangsLow"/>. Otherwise they are above the window.
    /// </summary>
    public static Image MakeVines() => new Image("interface/name-vines", "vines").For(vines => vines.Sized(720, 156).At(Anchor.Top, 0, -300),
        standard: vines => vines.Sized(666, 144).At(Anchor.Top, 2, HangsLow(vines) ? 0 : -300),
        portrait: vines => vines.Sized(720, 156).At(Anchor.Top, 0, 0));

    /// <summary>The stalk of the primary button, which is drawn as a flower.</summary>
    public static FixedSizeImage MakeStalk() => new(Drawing + "stalk");

    /// <summary>The characters at their positions: those behind the primary button, and those in front of it.</summary>
    public static (CharacterElement[] Behind, CharacterElement[] Before) CreateCharacters() => (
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

    /// <summary>
    /// Whether the window is so high that the logo hangs lower. Otherwise there would be only sky between it and the primary button.
    /// </summary>
    public static bool HangsLow(Element element) => element.Canvas!.SpareHeight > 160;

    /// <param name="guests">Elements on the lawn, such as characters and plants.</param>
    /// <param name="hidden">The character that looks out of the hollow, if any.</param>
    public static Canvas Make(IEnumerable<Element> guests, Element? hidden = null) =>
        new Canvas("Land", -1).Holding(Layers(guests, hidden));

    /// <summary>The same background as an opaque group, to cover everything behind a sheet.</summary>
    public static Group MakeSheet() => new Group("Land") { Solid = true }.Holding(Layers([], null));

    private static IEnumerable<Element> Layers(IEnumerable<Element> guests, Element? hidden) =>
    [
        new Image(Drawing + "sky").For(sky => sky.Fill(-400, 0, -400, 250), portrait: sky => sky.Fill(-400, 0, -400, 250 + PortraitOffset)),
        new Group("Far").Holding(hidden is null ? [Layer(MergedLayers)] : [.. Behind.Select(Layer), hidden, .. Before.Select(Layer)])
            .Holding(Layer("left"), Layer("right"))
            .For(far => far.Fill(), portrait: far => far.Fill(0, -PortraitOffset, 0, PortraitOffset)),
        Layer("bushes").For(bushes => bushes.Faded(1), portrait: bushes => bushes.Faded(0)),
        Layer("lawn").For(lawn => Narrowed(lawn.Faded(1), 1), standard: lawn => Narrowed(lawn.Faded(1), 0.83f),
            portrait: lawn => lawn.Faded(0)),
        Put("lawn-upright", -320, 464).For(lawn => lawn.Faded(0), portrait: lawn => lawn.Faded(1)),
        .. guests,
        Layer("front").For(front => front.Faded(1), standard: front => front.Faded(0)),
    ];

    /// <summary>Places a layer that was drawn for the whole window.</summary>
    private static FixedSizeImage Layer(string name) => Put(name, -Units.ReferenceSize.X / 2, Units.ReferenceSize.Y);

    private static FixedSizeImage Put(string name, float x, float y) => new FixedSizeImage(Drawing + name).At(Anchor.Bottom, x, y);

    /// <summary>Scales the lawn horizontally, for a narrower window.</summary>
    private static FixedSizeImage Narrowed(FixedSizeImage lawn, float width)
    {
        lawn.GameObject.Scale = new Vector2(width, 1);
        return lawn.At(Anchor.Bottom, -Units.ReferenceSize.X / 2 * width, Units.ReferenceSize.Y);
    }
}
