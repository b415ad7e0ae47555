namespace Pawnhollow.Tests;

/// <summary>A game with the scenes Profile, World, Match and Landing, of which Landing uses the services of Profile. "Broken" can't be loaded.</summary>
internal static class ContextScenes
{
    /// <param name="unloaded">Receives the names of unloaded scenes.</param>
    public static TestGame Start(List<string> unloaded) => new(game =>
    {
        foreach (var name in new[] { "Profile", "World", "Match", "Landing" })
            game.Content.Add<SceneTemplate>(name, () => new Empty(name));
        game.Content.Add<SceneTemplate>("Broken", () => new Broken());
        new SceneContextInstaller(new SceneContextSettings
        {
            Scenes = [new("Profile", Contract: "Child"), new("Landing", ParentContract: "Child")],
        }).Install(game.Services);
        new SceneContextLoaderInstaller().Install(game.Services);
        new SceneSystemInstaller(new SceneSystemSettings { FallbackScene = "Landing" }).Install(game.Services);
        game.Content.Add<TransitionerTemplate>("cover", () =>
        {
            var cover = new ViewTransitioner();
            _ = new GameObject("Cover", cover, new View());
            return cover;
        });
        new TransitionInstaller("cover").Install(game.Services);
        game.Scenes.SceneUnloaded += scene => unloaded.Add(scene.Name);
    });

    public sealed record Name(string Text);

    private sealed class Broken : SceneTemplate
    {
        public override void Build(Scene scene) => throw new InvalidOperationException("It has no floor.");
    }

    private sealed class Empty(string name) : SceneTemplate
    {
        public override void Install(Container services) => services.Bind(new Name(name));

        public override void Build(Scene scene)
        {
        }
    }
}
