namespace Pawnhollow.School;

/// <summary>Settings that simulate releases, to test what a school sees of them.</summary>
public sealed record AppReleaseServiceSettings
{
    public bool Stub { get; init; }

    /// <summary>Version numbers of the simulated releases, the newest last. If empty, only the current version exists.</summary>
    public IReadOnlyList<string> StubVersions { get; init; } = [];
}
