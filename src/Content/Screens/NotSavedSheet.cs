using System.Numerics;
using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>
/// Warns that this session will not be saved: a wave washes away the crown that the king has drawn into the sand. A sentence tells adults
/// what to do. The king stays cheerful, and the primary button continues the game.
/// </summary>
public sealed class NotSavedSheet : Sheet
{
    private const float ShoreWidth = 460;
    private const float ShoreHeight = 300;

    /// <summary>Shift of the wave while it is out of view, above the picture.</summary>
    private const float HiddenShift = ShoreHeight;

    private readonly FixedSizeImage crown = new("screens/tide#tide-crown");
    private readonly FixedSizeImage wet = new("screens/tide#tide-wet");
    private readonly FixedSizeImage wave = new("screens/tide#tide-wave");
    private readonly CharacterElement king = new("king", 0.66f);

    public NotSavedSheet() : base("Sand crown") => Page.Holding(
        new Image("panel", "Board") { Solid = true }.Sized(580, 660).At(Anchor.Middle, 0, -8).Holding(
            new Image("sprig").Sized(76, 40).At(Anchor.TopLeft, -22, -15),
            new Image("sprig").Sized(76, 40).At(Anchor.TopRight, -22, -15),
            new Group("Shore") { Rounding = 26 }.Sized(ShoreWidth, ShoreHeight).At(Anchor.Top, 0, 40).Holding(
                new FixedSizeImage("screens/tide#tide-sand").At(Anchor.TopLeft),
                crown.At(Anchor.TopLeft),
                wet.At(Anchor.TopLeft),
                wave.At(Anchor.TopLeft),
                king.At(Anchor.BottomRight, 60, 30)),
            new Label(fontSize: 24) { Colour = InterfaceColours.Cream, SmallestSize = 22 }.Localized("NotSaved.Message")
                .Sized(500, 92).At(Anchor.Top, 0, 350),
            new PrimaryButton(RequestClose, 116, name: "go on").At(Anchor.Bottom, 0, 54)));

    protected override async Task AnimateIn()
    {
        wave.Shift = new Vector2(0, HiddenShift);
        (crown.Opacity, wet.Opacity) = (1, 0);
        await base.AnimateIn();
        king.Appear();
        while (true)
        {
            await Seconds(1.6);
            await Tween(1.3, Ease.QuadInOut, t => wave.Shift = new Vector2(0, HiddenShift * (1 - t)));
            (crown.Opacity, wet.Opacity) = (0, 1);
            await Tween(1.5, Ease.QuadInOut, t => wave.Shift = new Vector2(0, HiddenShift * t));
            king.Cheer();
            await Tween(1.2, t => wet.Opacity = 1 - t);
            await Seconds(0.8);
            await Tween(0.9, t => crown.Opacity = t);
        }
    }
}
