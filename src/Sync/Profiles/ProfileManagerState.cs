namespace Pawnhollow.Sync;

/// <summary>The stored form of a profile list.</summary>
[Stored("ProfileManagerState")]
public sealed class ProfileManagerState : ISerializationCallbacks
{
    [Stored("profiles")] public List<Profile> Profiles { get; set; } = [];

    /// <summary>The id of the current profile; empty while none is chosen.</summary>
    [Stored("current")] public string Current { get; set; } = "";

    /// <summary>Part of the file format, but never read.</summary>
    [Stored("capacity")] public int Capacity { get; set; }

    void ISerializationCallbacks.BeforeWriting()
    {
    }

    /// <summary>
    /// Removes empty entries and copies, which a file may contain after it was edited. Two profiles with the same id would share one save.
    /// </summary>
    void ISerializationCallbacks.AfterReading() => Profiles = [.. Profiles.OfType<Profile>().DistinctBy(profile => profile.Id)];
}
