namespace Pawnhollow.Sync;

/// <summary>
/// When the details of a profile were last changed, by the clock of this device until they are uploaded, then by that of the cloud. It is
/// stored, so that the cloud does not undo a change after a restart.
/// </summary>
[Stored("CloudStamp")]
public sealed record ProfileEditTime : IProfileMetadata
{
    /// <summary>Time of the last change in UTC, in the format of the invariant culture. It has whole seconds.</summary>
    [Stored("lastModified")] public string LastModified { get; set; } = "";

    /// <summary>Whether the cloud has the last change.</summary>
    [Stored("isSent")] public bool IsSent { get; set; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileEditTime);
}
