/*
 * Runs the opening cutscene as a scene: Prepare loads the rigs for the chess pieces and the
 * villain, Install binds the clip sounds, and Build sets up the camera, canvas and hints around
 * one CutsceneScreen, whose callback continues the world system.
 */
namespace Pawnhollow.Content;

/// <summary>Scene of the opening cutscene. Each profile sees it once, before its first move on the beach.</summary>
public sealed class OpeningFilm : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.PuppetRigs.Load([.. ChessPieces.Kinds.Values.Select(kind => $"pieces/{kind}"), "people/villain"]);

    public override void Install(Container services) => services.Bind<BoardClipSounds>().As<IClipSoundPlayer>();

    public override void Build(Scene scene)
    {
        var screen = new CutsceneScreen(Opening.Play(), Opening.Timeout, () => _ = scene.Services.Get<WorldSystem>().Continue());
        scene.Add(new GameObject("Camera", new Camera()));
        scene.Add(new Canvas("Film") { screen });
        scene.Add(HintSystem.MakeForButtons());
        scene.Add(new GameObject("Projector", new Projector(screen)));
    }

    /// <summary>
    /// Starts the screen from a component callback, so Build itself only assembles objects.
    /// </summary>
    private sealed class Projector(CutsceneScreen screen) : Component
    {
        protected override void OnStarted() => _ = screen.Run(screen.Play);
    }
}
