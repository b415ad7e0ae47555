namespace Pawnhollow.Shelf;

/// <summary>Thrown for invalid operations on legacy profiles or their save slots.</summary>
public sealed class LegacyProfileException(string message, Exception? inner = null) : Exception(message, inner);
