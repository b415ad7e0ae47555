namespace Pawnhollow.Scenes;

/// <summary>Queries the hierarchy of scene contexts.</summary>
public static class SceneContextExtensions
{
    /// <summary>Returns the direct parents of a scene, in the order in which they were loaded.</summary>
    public static IEnumerable<Scene> GetParentContexts(this Scene scene, SceneList registry) =>
        registry.Loaded.Where(one => scene.Services.Parents.Contains(one.Services));

    /// <summary>Returns the parents of a scene, their parents and so on.</summary>
    public static IEnumerable<Scene> GetAncestorContexts(this Scene scene, SceneList registry) =>
        registry.Loaded.Where(one => one.IsAncestorOf(scene));

    /// <summary>Loads these scenes without the services of a profile, because no profile is active in them yet.</summary>
    public static void RunWithoutProfile(this Container container, params IEnumerable<string> scenes)
    {
        var settings = container.Get<SceneContextSettings>();
        container.Unbind<SceneContextSettings>();
        container.Bind(settings with { Scenes = [.. settings.Scenes, .. scenes.Select(scene => new SceneContract(scene))] }).As<ISceneParents>();
    }

    public static bool IsAncestorOf(this Scene scene, Scene candidate) =>
        scene != candidate && candidate.Services.IsSameOrDescendantOf(scene.Services);
}
