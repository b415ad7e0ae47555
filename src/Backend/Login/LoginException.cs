using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>The call is invalid in the current state: no user is signed in, or a login is already in progress.</summary>
public sealed class LoginException(string message) : ServiceException(message);
