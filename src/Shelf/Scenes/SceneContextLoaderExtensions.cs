namespace Pawnhollow.Shelf;

public static class SceneContextLoaderExtensions
{
    /// <summary>Loads a scene on behalf of the nearest scene with the given name or contract: this scene or one of its ancestors.</summary>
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
