namespace Pawnhollow.Family;

/// <summary>Says that somebody has changed the child on this device, and that the server has yet to hear of it.</summary>
[Stored("UnsentChange")]
public sealed record UnsentChange : IProfileMetadata
{
    /// <summary>Whether it is still called as before. Then the name holds that somebody may have given it elsewhere.</summary>
    [Stored("keepsName")] public bool KeepsName { get; init; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as UnsentChange);
}
