namespace Pawnhollow.Core;

/// <summary>Authenticates requests to a server.</summary>
public interface IAuthenticator
{
    /// <summary>Whether a user is signed in.</summary>
    bool CanAuthenticate { get; }

    void AuthenticateRequestHeaders(IDictionary<string, string> headers);
}
