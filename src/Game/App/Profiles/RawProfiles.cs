namespace Pawnhollow;

/// <summary>Stored form of the profile list.</summary>
public sealed class RawProfiles
{
    /// <summary>The index that stands for no profile.</summary>
    public const uint None = uint.MaxValue;

    [Stored("profiles")] public List<RawProfile> Profiles { get; set; } = [];

    /// <summary>Index of the last active profile.</summary>
    [Stored("current")] public uint Current { get; set; } = None;

    [Stored("maxProfile")] public uint MaxProfile { get; set; } = ProfileListStore.MaxChildren;
}
