using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>The user service has not done what was asked.</summary>
public abstract class BackendExceptionBase(string message, Exception? inner = null) : ServiceException(message, inner);
