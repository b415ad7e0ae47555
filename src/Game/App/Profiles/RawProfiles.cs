namespace Pawnhollow;

/// <summary>The list of children as it lies among the preferences.</summary>
public sealed class RawProfiles
{
    /// <summary>The number that stands for no child.</summary>
    public const uint None = uint.MaxValue;

    [Stored("profiles")] public List<RawProfile> Profiles { get; set; } = [];

    /// <summary>The place of who played last.</summary>
    [Stored("current")] public uint Current { get; set; } = None;

    [Stored("maxProfile")] public uint MaxProfile { get; set; } = ProfileListStore.MaxChildren;
}
