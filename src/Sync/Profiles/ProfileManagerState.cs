namespace Pawnhollow.Sync;

/// <summary>A list of children as it is kept.</summary>
[Stored("ProfileManagerState")]
public sealed class ProfileManagerState
{
    [Stored("profiles")] public List<Profile> Profiles { get; set; } = [];

    /// <summary>The id of who plays; empty while nobody has been chosen.</summary>
    [Stored("current")] public string Current { get; set; } = "";

    /// <summary>Stands in the file, and nobody reads it.</summary>
    [Stored("capacity")] public int Capacity { get; set; }
}
