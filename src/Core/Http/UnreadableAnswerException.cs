namespace Pawnhollow.Core;

/// <summary>The response of a service is invalid, or larger than allowed.</summary>
public sealed class UnreadableAnswerException(string message, Exception? inner = null) : ServiceException(message, inner);
