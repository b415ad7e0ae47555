namespace Pawnhollow.Sync;

/// <summary>Something that is known about a child. Each product has kinds of its own, and adds them to the <see cref="StoredTypes"/>.</summary>
public interface IProfileMetadata : IEquatable<IProfileMetadata>;
