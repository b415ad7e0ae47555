namespace Pawnhollow.Engine;

/// <summary>Something that an object needs is not bound, or could not be made.</summary>
public sealed class InjectionException(string message, Exception? inner = null) : Exception(message, inner);
