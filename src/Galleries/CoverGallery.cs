using Pawnhollow.Scenes;
using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>Shows the covers used in scene transitions. Each button shows one and removes it again.</summary>
public sealed class CoverGallery : SceneTemplate
{
    /// <summary>Time for which the screen stays covered, in seconds.</summary>
    private const double Pause = 1;

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xf9, 0xdf, 0xae);
        scene.Add(new GameObject("Camera", new Camera()));
        var buttons = new Column(24, "Covers");
        foreach (var name in scene.Game.Content.Names<TransitionerTemplate>())
            buttons.Add(new Button("answer-word", text: name, name: name, clicked: () => Show(scene.Game, name)));
        scene.Add(new Canvas("Covers") { buttons.At(Anchor.Middle) });
    }

    private static void Show(Game game, string name) =>
        _ = game.Services.Get<ITransitionerManager>().Transition(
        new SceneTransitioner(game, name), async token => await RealSeconds(Pause, token));
}
