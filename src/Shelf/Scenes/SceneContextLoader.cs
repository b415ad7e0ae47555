namespace Pawnhollow.Shelf;

/// <inheritdoc/>
public sealed class SceneContextLoader(
    SceneList registry, SceneContextSettings settings, Scene? context = null, SceneSystem? scenes = null) : ISceneContextLoader
{
    public Scene? Context => context;

    public SceneList Registry => registry;

    /// <remarks>The load runs on the scene list, so it completes even if this loader is destroyed with its scene.</remarks>
    public async Task<ISceneContextLoader> LoadScene(
        string name, ContextRelationship relationship = ContextRelationship.None, SceneLoadOptions? how = null)
    {
        how ??= new SceneLoadOptions();
        var parent = relationship switch
        {
            ContextRelationship.None => null,
            ContextRelationship.Child => context,
            ContextRelationship.Sibling => context?.GetParentContexts(registry).FirstOrDefault(),
            _ => throw new ArgumentOutOfRangeException(nameof(relationship), relationship, "Unknown relationship."),
        };
        if (relationship != ContextRelationship.None && !settings.HasParentContract(name))
            how = how with { Parents = GetParents(name, relationship) };
        // Replace only scenes with the same parent.
        if (parent is not null) how = how with { KeepLoaded = scene => !parent.IsAncestorOf(scene) };
        var loaded = await (scenes is null ? registry.Load(name, how) : scenes.LoadOrGoBack(name, how));
        return loaded.Services.Get<ISceneContextLoader>();
    }

    public void UnloadScene(string name)
    {
        if (registry.Find(name) is { } scene) registry.Unload(scene);
    }

    private IReadOnlyList<Container> GetParents(string name, ContextRelationship relationship)
    {
        if (context is null)
        {
            throw new InvalidOperationException(
                $"The game's own loader has no scene, "
                + $"so {name} can't be loaded as its {relationship.ToString().ToLowerInvariant()}.");
        }
        return relationship == ContextRelationship.Child ? [context.Services] : context.Services.Parents;
    }
}
