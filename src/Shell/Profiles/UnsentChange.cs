namespace Pawnhollow.Shell;

/// <summary>Says that somebody has changed the child on this device, and that the server has yet to hear of it.</summary>
[Stored("UnsentChange")]
public sealed record UnsentChange : IProfileMetadata
{
    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => other is UnsentChange;
}
