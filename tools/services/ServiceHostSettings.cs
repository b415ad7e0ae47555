namespace Pawnhollow.LocalServices;

public sealed record ServiceHostSettings
{
    /// <summary>Folder for accounts, keys, tokens and blobs. They are kept after a restart.</summary>
    public required string Folder { get; init; }

    /// <summary>Port to listen on. 0 chooses a free one, so that several hosts can run side by side.</summary>
    public int Port { get; init; }

    /// <summary>Faults to simulate. Pass the same object again to keep them after a restart.</summary>
    public FaultInjection FaultInjection { get; init; } = new();

    /// <summary>
    /// Whether to use the real blob store if it is installed. Otherwise blobs are kept in memory, behind the same addresses.
    /// </summary>
    public bool WantsBlobStore { get; init; } = true;
}
