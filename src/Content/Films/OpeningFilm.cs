namespace Pawnhollow.Content;

/// <summary>What each child sees once, before its first step on the beach.</summary>
public sealed class OpeningFilm : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.Figures.Load([.. ChessPieces.Kinds.Values.Select(kind => $"pieces/{kind}"), "people/villain"]);

    public override void Install(Container services) => services.Bind<BoardClipSounds>().As<IClipSounds>();

    public override void Build(Scene scene)
    {
        var show = new PuppetShow(Opening.Play(), Opening.Patience, () => _ = scene.Services.Get<WorldSystem>().Continue());
        scene.Add(new Thing("Camera", new Camera()));
        scene.Add(new Canvas("Film") { show });
        scene.Add(new Thing("Projector", new Projector(show)));
    }

    private sealed class Projector(PuppetShow show) : Component
    {
        protected override void Started() => _ = show.Run(show.Play);
    }
}
