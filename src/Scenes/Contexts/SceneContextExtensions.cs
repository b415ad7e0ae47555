namespace Pawnhollow.Scenes;

/// <summary>Tells which scenes hang under which others.</summary>
public static class SceneContextExtensions
{
    /// <summary>The scenes right above this one, in the order in which they were loaded.</summary>
    public static IEnumerable<Scene> GetParentContexts(this Scene scene, SceneList registry) =>
        registry.Loaded.Where(one => scene.Services.Parents.Contains(one.Services));

    /// <summary>All scenes above this one.</summary>
    public static IEnumerable<Scene> GetAncestorContexts(this Scene scene, SceneList registry) =>
        registry.Loaded.Where(one => one.IsAncestorOf(scene));

    /// <summary>Says that these scenes hang under no child: in them no child plays yet.</summary>
    public static void RunWithoutProfile(this Container container, params IEnumerable<string> scenes)
    {
        var settings = container.Get<SceneContextSettings>();
        container.Unbind<SceneContextSettings>();
        container.Bind(settings with { Scenes = [.. settings.Scenes, .. scenes.Select(scene => new SceneContract(scene))] }).As<ISceneParents>();
    }

    public static bool IsAncestorOf(this Scene scene, Scene candidate) =>
        scene != candidate && candidate.Services.HangsUnder(scene.Services);
}
