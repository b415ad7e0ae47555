namespace Pawnhollow.Core;

/// <summary>Stored or received data is invalid. The message never quotes the data, which may be private.</summary>
public sealed class UnreadableDataException(string message) : InvalidOperationException(message);
