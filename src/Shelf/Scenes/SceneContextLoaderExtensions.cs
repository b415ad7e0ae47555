namespace Pawnhollow.Shelf;

/// <summary>Finds the parents of a scene, whose services it uses, and loads scenes on their behalf.</summary>
public static class SceneContextLoaderExtensions
{
    /// <summary>Returns the direct parents of a scene, in the order in which they were loaded.</summary>
    public static IEnumerable<Scene> GetParentContexts(this Scene scene, SceneList registry) =>
        registry.Loaded.Where(one => scene.Services.Parents.Contains(one.Services));

    /// <summary>Returns the parents of a scene, their parents and so on.</summary>
    public static IEnumerable<Scene> GetAncestorContexts(this Scene scene, SceneList registry) =>
        registry.Loaded.Where(one => one.IsAncestorOf(scene));

    public static bool IsAncestorOf(this Scene scene, Scene candidate) =>
        scene != candidate && candidate.Services.IsSameOrDescendantOf(scene.Services);

    /// <summary>
    /// Loads a scene on behalf of the scene with the given name or contract: this scene or, of its ancestors, the one that was loaded first.
    /// </summary>
    public static Task<ISceneContextLoader> LoadSceneInAncestorContext(this ISceneContextLoader self, string ancestorContractOrSceneName,
        string name, ContextRelationship relationship = ContextRelationship.Child, SceneLoadOptions? how = null)
    {
        var target = self.Context is { } context
            ? context.GetAncestorContexts(self.Registry).Prepend(context).FirstOrDefault(Matches)
            : null;
        if (target is null)
            throw new InvalidOperationException($"Scene {self.Context?.Name} has no ancestor with contract {ancestorContractOrSceneName}");
        return target.Services.Get<ISceneContextLoader>().LoadScene(name, relationship, how);

        bool Matches(Scene scene) => scene.Name == ancestorContractOrSceneName
            || scene.Services.Get<SceneContextSettings>().ContractOf(scene.Name) == ancestorContractOrSceneName;
    }
}
