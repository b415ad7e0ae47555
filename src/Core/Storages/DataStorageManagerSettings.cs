namespace Pawnhollow.Core;

/// <summary>When a <see cref="DataStorageManager"/> writes what has changed.</summary>
public sealed record DataStorageManagerSettings
{
    /// <summary>How long a change waits for others, in seconds, before it is written.</summary>
    public double PersistWithin { get; init; } = 1;

    public IReadOnlyList<string> PersistOnUnloadedScenes { get; init; } = [];

    public IReadOnlyList<string> PersistOnLoadedScenes { get; init; } = [];

    public bool PersistOnFocusLost { get; init; } = true;

    public bool PersistOnPause { get; init; } = true;

    public bool PersistOnQuit { get; init; } = true;

    public bool PersistOnRemoval { get; init; } = true;

    /// <summary>How long a file that another program holds is tried again when the game begins, in seconds.</summary>
    public double LoadTimeout { get; init; } = 5;
}
