namespace Pawnhollow.Engine;

/// <summary>Thrown when a map is invalid. The message names the location in the map.</summary>
public sealed class MapException(string message, Exception? inner = null) : Exception(message, inner);
