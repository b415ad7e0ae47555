namespace Pawnhollow.Shelf;

/// <summary>Which scene a <see cref="SceneContextMonoLoader"/> loads, when, and how.</summary>
/// <param name="SceneToLoad">The name of the scene.</param>
public sealed record SceneContextMonoLoaderSettings(string SceneToLoad)
{
    public LoadEvent LoadOnEvent { get; init; }

    public bool TransitionEnabled { get; init; }

    public ContextRelationship Relationship { get; init; } = ContextRelationship.Child;

    /// <summary>Name or contract of the ancestor scene that should load the scene instead.</summary>
    public string? AncestorContextContractOrSceneName { get; init; }

    public SceneLoadOptions? How { get; init; }
}
