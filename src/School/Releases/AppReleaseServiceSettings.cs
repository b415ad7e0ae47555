namespace Pawnhollow.School;

/// <summary>Whether the game makes up its releases, to try what a school sees of them.</summary>
public sealed record AppReleaseServiceSettings
{
    public bool Stub { get; init; }

    /// <summary>The numbers of these releases, the newest last. Without any there is only the game itself.</summary>
    public IReadOnlyList<string> StubVersions { get; init; } = [];
}
