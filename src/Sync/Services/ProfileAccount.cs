namespace Pawnhollow.Sync;

/// <summary>To whose children on the server a child belongs. Another account knows nothing of it, and has no say in whether it stays.</summary>
[Stored("ProfileAccount")]
public sealed class ProfileAccount : IProfileMetadata
{
    [Stored("id")] public string Id { get; set; } = "";

    public bool Equals(IProfileMetadata? other) => other is ProfileAccount account && account.Id == Id;

    public override bool Equals(object? other) => Equals(other as IProfileMetadata);

    public override int GetHashCode() => Id.GetHashCode(StringComparison.Ordinal);
}
