namespace Pawnhollow.Shelf;

/// <summary>Something was asked of the children of the first games, or of their places for progress, that can't be.</summary>
public sealed class LegacyProfileException(string message, Exception? inner = null) : Exception(message, inner);
