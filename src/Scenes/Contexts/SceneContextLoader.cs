namespace Pawnhollow.Scenes;

/// <inheritdoc/>
public sealed class SceneContextLoader(
    SceneList registry, SceneContextSettings settings, Scene? context = null, SceneSystem? scenes = null) : ISceneContextLoader
{
    public Scene? Context => context;

    public SceneList Registry => registry;

    /// <remarks>The list of scenes does the work, so it comes to its end although this loader may go with its scene.</remarks>
    public async Task<ISceneContextLoader> LoadScene(
        string name, ContextRelationship relationship = ContextRelationship.None, SceneLoadOptions? how = null)
    {
        how ??= new SceneLoadOptions();
        var parent = relationship switch
        {
            ContextRelationship.None => null,
            ContextRelationship.Child => context,
            ContextRelationship.Sibling => context?.GetParentContexts(registry).FirstOrDefault(),
            _ => throw new ArgumentOutOfRangeException(nameof(relationship), relationship, "There is no such relationship."),
        };
        if (relationship != ContextRelationship.None && !settings.HasParentContract(name))
            how = how with { Parents = Parents(name, relationship) };
        // Only those make room that hang under the same parent.
        if (parent is not null) how = how with { KeepLoaded = scene => !parent.IsAncestorOf(scene) };
        var loaded = await (scenes is null ? registry.Load(name, how) : scenes.LoadOrGoBack(name, how));
        return loaded.Services.Get<ISceneContextLoader>();
    }

    public void UnloadScene(string name)
    {
        if (registry.Find(name) is { } scene) registry.Unload(scene);
    }

    private IReadOnlyList<Container> Parents(string name, ContextRelationship relationship)
    {
        if (context is null)
        {
            throw new InvalidOperationException(
                $"The loader of the whole game belongs to no scene, "
                + $"so {name} can't become its {relationship.ToString().ToLowerInvariant()}.");
        }
        return relationship == ContextRelationship.Child ? [context.Services] : context.Services.Parents;
    }
}
