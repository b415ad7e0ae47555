namespace Pawnhollow.Galleries;

/// <summary>The start of a full chess match between two players.</summary>
public sealed class FirstMatch : SceneTemplate
{
    private readonly Versus versus = new();

    public override Task Prepare(Game game, IProgress<float> progress) => versus.Prepare(game, progress);

    public override void Install(Container services) => versus.Install(services);

    public override void Build(Scene scene)
    {
        versus.Build(scene);
        scene.Add(new GameObject("Beginning", new Beginning()));
    }

    /// <summary>Selects a second player on the setup screen and starts the match.</summary>
    private sealed class Beginning : Component
    {
        protected override void OnStarted() => _ = Run(async () =>
        {
            foreach (var name in (string[])["friend", "start"])
            {
                await Seconds(1);
                GameObject.Scene.All<Control>().First(control => control.GameObject.Name == name).Activate();
            }
        });
    }
}
