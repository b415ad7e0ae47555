namespace Pawnhollow.LocalServices;

/// <summary>How the services are started.</summary>
public sealed record ServiceHostSettings
{
    /// <summary>Where people, keys, tokens and blobs outlast a restart.</summary>
    public required string Folder { get; init; }

    /// <summary>0 takes a free one, so that several can run side by side.</summary>
    public int Port { get; init; }

    /// <summary>Lets things go wrong, also after a restart.</summary>
    public FaultInjection FaultInjection { get; init; } = new();

    /// <summary>Whether to look for the real blob store. Without it blobs are kept in memory, behind the same addresses.</summary>
    public bool WantsBlobStore { get; init; } = true;
}
