using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>The request was not sent, because no user is signed in.</summary>
public sealed class CannotAuthenticateException(string message = "No user is signed in.") : ServiceException(message);
