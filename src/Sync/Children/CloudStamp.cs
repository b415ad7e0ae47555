namespace Pawnhollow.Sync;

/// <summary>When that which is known about a child was changed on this device, so that the cloud does not undo it after a restart.</summary>
[Stored("CloudStamp")]
public sealed class CloudStamp : IProfileMetadata
{
    /// <summary>As the storage writes times.</summary>
    [Stored("lastModified")] public string LastModified { get; set; } = "";

    public bool Equals(IProfileMetadata? other) => other is CloudStamp stamp && stamp.LastModified == LastModified;

    public override bool Equals(object? other) => Equals(other as IProfileMetadata);

    public override int GetHashCode() => LastModified.GetHashCode(StringComparison.Ordinal);
}
