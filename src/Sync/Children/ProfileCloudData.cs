namespace Pawnhollow.Sync;

/// <summary>What is known about a child, as it lies in the cloud. Entries that only a newer game knows stay in it.</summary>
[Stored("ProfileCloudData")]
public sealed class ProfileCloudData
{
    [Stored("data"), StoredWithType] public List<IProfileCloudMetadata> Data { get; set; } = [];
}
