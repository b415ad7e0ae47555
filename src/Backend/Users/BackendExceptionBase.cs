using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>A request to a service failed.</summary>
public abstract class BackendExceptionBase(string message, Exception? inner = null) : ServiceException(message, inner);
