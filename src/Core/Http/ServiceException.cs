namespace Pawnhollow.Core;

/// <summary>
/// A service outside has not done what it was asked for: there was no connection, it refused, no user is signed in, or its answer can't be used.
/// What the game can do without the service goes on after catching this one.
/// </summary>
public abstract class ServiceException(string message, Exception? inner = null) : Exception(message, inner);
