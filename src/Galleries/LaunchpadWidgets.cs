using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>Decorations for the islands of the launchpad: soft shadow, confetti and clips with events.</summary>
public sealed class LaunchpadWidgets : SceneTemplate
{
    private static readonly SKColor[] Colours = [new(0xe9, 0x6e, 0x55), new(0xf5, 0xc5, 0x4e), new(0x5b, 0x9c, 0xb4), new(0x7a, 0xa8, 0x50)];

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xf9, 0xdf, 0xae);
        scene.Add(new GameObject("Camera", new Camera()));
        scene.Add(new Canvas("Widgets") { new Row(30, "Cards") { Shadow(), Confetti(), Dance() }.At(Anchor.Middle) });
    }

    private static Image Shadow() => Card("DropShadow",
        new DropShadow(new Image("interface/kit#place-crown")) { EffectDistance = new(18, -18), ShadowSpread = new(20, 20), Iterations = 12 }
            .Scaled(2.5f).At(Anchor.Middle, 0, 10));

    private static Image Confetti()
    {
        var rain = new Group("Confetti").With(new LaunchpadConfetti());
        for (var i = 0; i < 24; i++)
        {
            rain.Add(new Image("interface/kit#paper", $"piece {i}") { Tint = Colours[i % Colours.Length] }.Sized(18, 12)
                .At(Anchor.TopLeft, 16 + i * 67 % 250, 10 + i * 41 % 190));
        }
        return Card("LaunchpadConfetti", rain.Fill(20, 60, 20, 20));
    }

    /// <summary>The coin circles the crown, passing in front of it and behind it.</summary>
    private static Image Dance()
    {
        var (coin, crown, words) = (new Image("interface/kit#place-coin"), new Image("interface/kit#place-crown"), new Label("", 24));
        var clip = new Clip(2)
        {
            Loop = 0,
            Events =
            [
                new(0.05f, "ChangeSiblingIndex", "1"), new(0.05f, "SetImageScale", "1"), new(0.05f, "SetText", "before"),
                new(1, "ChangeSiblingIndex", "0"), new(1, "SetImageScale", "-1"), new(1, "SetText", "behind"),
            ],
        };
        var stage = new Group("Stage").Holding(crown.At(Anchor.Middle), coin.At(Anchor.Middle, 30, 20))
            .With(new LaunchpadAnimationHelpers(coin, coin), new LaunchpadAnimationEvents(words), new Animator(new AnimatorState("Round", clip)));
        return Card("LaunchpadAnimationEvents", stage.Sized(100, 100).Scaled(2).At(Anchor.Middle), words.At(Anchor.Bottom, 0, 24));
    }

    private static Image Card(string title, params Element[] elements) =>
        new Image("paper", title).Sized(320, 300).Holding(new Label(title, 22).At(Anchor.Top, 0, 20)).Holding(elements);
}
