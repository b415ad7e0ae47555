namespace Pawnhollow;

/// <summary>Details of a profile in the standalone product, which has no accounts.</summary>
/// <param name="TicksAtCreation">Creation time by the clock of this device; unique among the profiles.</param>
/// <param name="Language">The chosen language; empty until then.</param>
public sealed record LocalProfileMetadata(long TicksAtCreation, string Language = "") : IProfileMetadata
{
    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as LocalProfileMetadata);
}
