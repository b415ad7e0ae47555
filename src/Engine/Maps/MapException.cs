namespace Pawnhollow.Engine;

/// <summary>A map that can't be read, with the place where it goes wrong.</summary>
public sealed class MapException(string message, Exception? inner = null) : Exception(message, inner);
