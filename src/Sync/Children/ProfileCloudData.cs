namespace Pawnhollow.Sync;

/// <summary>
/// The details of a profile, as they are stored in the cloud. Entries that only a newer version of the game knows are kept.
/// </summary>
[Stored("ProfileCloudData")]
public sealed class ProfileCloudData
{
    [Stored("data"), StoredWithType] public List<IProfileCloudMetadata> Data { get; set; } = [];
}
