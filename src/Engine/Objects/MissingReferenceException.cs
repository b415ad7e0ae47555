namespace Pawnhollow.Engine;

/// <summary>A component lacks something that it cannot do without.</summary>
public sealed class MissingReferenceException(string message) : Exception(message);
