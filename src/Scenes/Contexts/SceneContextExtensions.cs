namespace Pawnhollow.Scenes;

/// <summary>Finds the parents of a scene, whose services it uses, and marks scenes that need no profile.</summary>
public static class SceneContextExtensions
{
    /// <summary>Returns the direct parents of a scene, in the order in which they were loaded.</summary>
    public static IEnumerable<Scene> GetParentContexts(this Scene scene, SceneList registry) =>
        registry.Loaded.Where(one => scene.Services.Parents.Contains(one.Services));

    /// <summary>Returns the parents of a scene, their parents and so on.</summary>
    public static IEnumerable<Scene> GetAncestorContexts(this Scene scene, SceneList registry) =>
        registry.Loaded.Where(one => one.IsAncestorOf(scene));

    /// <summary>Declares that these scenes use no services of a profile, because none is active in them. For installers.</summary>
    public static void RunWithoutProfile(this Container container, params IEnumerable<string> scenes)
    {
        var settings = container.Get<SceneContextSettings>();
        container.Unbind<SceneContextSettings>();
        container.Bind(settings with { Scenes = [.. settings.Scenes, .. scenes.Select(scene => new SceneContract(scene))] }).As<ISceneParents>();
    }

    public static bool IsAncestorOf(this Scene scene, Scene candidate) =>
        scene != candidate && candidate.Services.IsSameOrDescendantOf(scene.Services);
}
