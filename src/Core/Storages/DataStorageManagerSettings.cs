namespace Pawnhollow.Core;

/// <summary>Decides when a <see cref="DataStorageManager"/> saves changes.</summary>
public sealed record DataStorageManagerSettings
{
    /// <summary>Logs each change of a storage and each save.</summary>
    public bool DebugLogMessages { get; init; }

    public IReadOnlyList<string> PersistOnUnloadedScenes { get; init; } = [];

    public IReadOnlyList<string> PersistOnLoadedScenes { get; init; } = [];

    public bool PersistOnFocusLost { get; init; } = true;

    public bool PersistOnPause { get; init; } = true;

    public bool PersistOnQuit { get; init; } = true;

    public bool PersistOnRemoval { get; init; } = true;

    /// <summary>Seconds for retrying a file at startup that another program has locked.</summary>
    public double LoadTimeout { get; init; } = 5;
}
