namespace Pawnhollow.Backend;

/// <summary>The user service has not answered, or not in time.</summary>
public sealed class BackendNetworkException(string message, Exception? inner = null) : BackendExceptionBase(message, inner), ITransientFailure;
