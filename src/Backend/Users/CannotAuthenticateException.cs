using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>A service was asked before anybody had signed in. Nothing was sent.</summary>
public sealed class CannotAuthenticateException(string message = "Cannot authenticate now") : ServiceException(message);
