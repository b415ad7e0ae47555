namespace Pawnhollow.Engine;

/// <summary>How a scene comes: in place of all others or beside them, and under which containers.</summary>
public sealed record SceneLoadOptions
{
    /// <summary>Beside the scenes that are there; otherwise it takes the place of all but those under which it hangs.</summary>
    public bool Additive { get; init; }

    /// <summary>Says of a scene that it stays although all others make room.</summary>
    public Func<Scene, bool>? KeepLoaded { get; init; }

    /// <summary>Holds the scene back until this is so: everything has been loaded ahead then, and what was there before still is.</summary>
    public Func<bool>? CanActivate { get; init; }

    /// <summary>The containers above that of the scene; without any, <see cref="ISceneParents"/> is asked.</summary>
    public IReadOnlyList<Container> Parents { get; init; } = [];

    /// <summary>More bindings, before those of the scene's own template.</summary>
    public Action<Container>? Install { get; init; }

    /// <summary>Bindings after those of the template, which they beat.</summary>
    public Action<Container>? InstallLate { get; init; }

    /// <summary>Hears of the way from 0 to 1.</summary>
    public IProgress<float>? Progress { get; init; }
}
