namespace Pawnhollow.Core;

/// <summary>A service has answered, but with something else than it was asked for, or with more than it may.</summary>
public sealed class UnreadableAnswerException(string message, Exception? inner = null) : ServiceException(message, inner);
