namespace Pawnhollow;

/// <summary>What the list of the game alone knows of a child beside its name.</summary>
/// <param name="TicksAtCreation">When it was added, by the clock of this device. No two children have the same.</param>
/// <param name="Language">The language that was chosen for it; empty until then.</param>
public sealed record ChildDetails(long TicksAtCreation, string Language = "") : IProfileMetadata
{
    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ChildDetails);
}
