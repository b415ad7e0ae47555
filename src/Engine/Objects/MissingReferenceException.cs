namespace Pawnhollow.Engine;

/// <summary>Thrown if a required component or object does not exist.</summary>
public sealed class MissingReferenceException(string message) : Exception(message);
