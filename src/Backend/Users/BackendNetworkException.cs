namespace Pawnhollow.Backend;

/// <summary>A service did not respond, or not in time.</summary>
public sealed class BackendNetworkException(string message, Exception? inner = null) : BackendExceptionBase(message, inner), ITransientFailure;
