namespace Pawnhollow.Scenes;

public static class SceneContextExtensions
{
    /// <summary>Declares that these scenes use no services of a profile, because none is active in them. For installers.</summary>
    public static void RunWithoutProfile(this Container container, params IEnumerable<string> scenes)
    {
        var settings = container.Get<SceneContextSettings>();
        container.Unbind<SceneContextSettings>();
        container.Bind(settings with { Scenes = [.. settings.Scenes, .. scenes.Select(scene => new SceneContract(scene))] }).As<ISceneParents>();
    }
}
