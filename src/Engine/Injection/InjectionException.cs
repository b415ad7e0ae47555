namespace Pawnhollow.Engine;

/// <summary>Thrown when a dependency is not bound or can't be created.</summary>
public sealed class InjectionException(string message, Exception? inner = null) : Exception(message, inner);
