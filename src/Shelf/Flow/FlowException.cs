namespace Pawnhollow.Shelf;

/// <summary>Thrown when a flow is defined incorrectly.</summary>
public sealed class FlowException(string message, Exception? inner = null) : Exception(message, inner);
