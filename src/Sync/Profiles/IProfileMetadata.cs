namespace Pawnhollow.Sync;

/// <summary>One kind of profile details. Each product defines its own kinds and adds them to the <see cref="StoredTypes"/>.</summary>
public interface IProfileMetadata : IEquatable<IProfileMetadata>;
