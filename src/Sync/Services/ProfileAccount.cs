namespace Pawnhollow.Sync;

/// <summary>Says to which account on the server a child belongs. Another account knows nothing of it, and has no say in whether it stays.</summary>
[Stored("ProfileAccount")]
public sealed record ProfileAccount : IProfileMetadata
{
    [Stored("id")] public string Id { get; set; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileAccount);
}
