namespace Pawnhollow.Engine;

/// <summary>Defines whether a new scene replaces the loaded ones, when it starts, and which services it has.</summary>
public sealed record SceneLoadOptions
{
    /// <summary>Keeps all other scenes loaded. Otherwise the new scene replaces all except its parents.</summary>
    public bool Additive { get; init; }

    /// <summary>Returns true for scenes that stay loaded although the others are replaced.</summary>
    public Func<Scene, bool>? KeepLoaded { get; init; }

    /// <summary>
    /// Delays the start of the scene until this returns true. By then its resources are loaded, and the old scenes are still there.
    /// </summary>
    public Func<bool>? CanActivate { get; init; }

    /// <summary>Containers whose services the scene inherits. If empty, <see cref="ISceneParents"/> defines them.</summary>
    public IReadOnlyList<Container> Parents { get; init; } = [];

    /// <summary>Adds bindings before those of the template.</summary>
    public Action<Container>? Install { get; init; }

    /// <summary>Adds bindings after those of the template, to override them.</summary>
    public Action<Container>? InstallLate { get; init; }

    /// <summary>Receives the progress, 0 to 1.</summary>
    public IProgress<float>? Progress { get; init; }
}
