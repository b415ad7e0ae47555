using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>The request comes at the wrong time: no user is signed in, or one is just signing in.</summary>
public sealed class LoginException(string message) : ServiceException(message);
