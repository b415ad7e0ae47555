namespace Pawnhollow.Core;

/// <summary>A stored or sent text is not what it should be. The message never holds the text, which may be private.</summary>
public sealed class UnreadableDataException(string message, Exception? inner = null) : InvalidOperationException(message, inner);
