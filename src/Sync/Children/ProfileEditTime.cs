namespace Pawnhollow.Sync;

/// <summary>
/// When the details of a profile were last changed on this device. It is stored, so that the cloud does not undo the change after a
/// restart.
/// </summary>
[Stored("CloudStamp")]
public sealed record ProfileEditTime : IProfileMetadata
{
    /// <summary>Time of the last change, as text in the format of the storage.</summary>
    [Stored("lastModified")] public string LastModified { get; set; } = "";

    /// <summary>Whether the last change has been uploaded. Always false in data of older versions, which did not store it.</summary>
    [Stored("isSent")] public bool IsSent { get; set; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileEditTime);
}
