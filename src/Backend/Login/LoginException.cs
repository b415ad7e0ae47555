using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>There is nothing to do: nobody is signed in, or somebody is about to be.</summary>
public sealed class LoginException(string message) : ServiceException(message);
