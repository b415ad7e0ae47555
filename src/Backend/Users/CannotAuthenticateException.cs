using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>A service was asked before a user had signed in. Nothing was sent.</summary>
public sealed class CannotAuthenticateException(string message = "Cannot authenticate now") : ServiceException(message);
