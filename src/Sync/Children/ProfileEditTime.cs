namespace Pawnhollow.Sync;

/// <summary>When that which is known about a child was changed on this device, so that the cloud does not undo it after a restart.</summary>
[Stored("CloudStamp")]
public sealed record ProfileEditTime : IProfileMetadata
{
    /// <summary>As the storage writes times.</summary>
    [Stored("lastModified")] public string LastModified { get; set; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileEditTime);
}
