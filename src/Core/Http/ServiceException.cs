namespace Pawnhollow.Core;

/// <summary>
/// Base of all errors of external services: no connection, a rejected request, no signed-in user, an invalid response. Catch it where the
/// game can go on without the service.
/// </summary>
public abstract class ServiceException(string message, Exception? inner = null) : Exception(message, inner);
