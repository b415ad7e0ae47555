namespace Pawnhollow.Sync;

/// <summary>A list of children as it is kept.</summary>
[Stored("ProfileManagerState")]
public sealed class ProfileManagerState
{
    [Stored("profiles")] public List<Profile> Profiles { get; set; } = [];

    /// <summary>The id of the child who plays; empty while none has been chosen.</summary>
    [Stored("current")] public string Current { get; set; } = "";

    /// <summary>Stands in the file, and is never read.</summary>
    [Stored("capacity")] public int Capacity { get; set; }
}
