namespace Pawnhollow.Engine;

/// <summary>How a scene comes: in place of all others or beside them, and under which containers.</summary>
public sealed record SceneLoad
{
    /// <summary>Beside the scenes that are there; otherwise it takes their place.</summary>
    public bool Additive { get; init; }

    /// <summary>The containers above that of the scene; without any, that of the game.</summary>
    public IReadOnlyList<Container> Parents { get; init; } = [];

    /// <summary>More bindings, before those of the scene's own template.</summary>
    public Action<Container>? Install { get; init; }

    /// <summary>Hears of the way from 0 to 1.</summary>
    public IProgress<float>? Progress { get; init; }
}
