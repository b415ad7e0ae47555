namespace Pawnhollow.Shelf;

/// <summary>A flow that can't go on as it was written.</summary>
public sealed class FlowException(string message, Exception? inner = null) : Exception(message, inner);
