namespace Pawnhollow;

/// <summary>What is known of a child, beside its name, where the game runs alone and without accounts.</summary>
/// <param name="TicksAtCreation">When it was added, by the clock of this device. No two children have the same.</param>
/// <param name="Language">The language that was chosen for it; empty until then.</param>
public sealed record LocalProfileMetadata(long TicksAtCreation, string Language = "") : IProfileMetadata
{
    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as LocalProfileMetadata);
}
