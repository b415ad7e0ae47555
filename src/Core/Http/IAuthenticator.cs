namespace Pawnhollow.Core;

/// <summary>Proves to a server who is asking.</summary>
public interface IAuthenticator
{
    /// <summary>Whether a user is signed in.</summary>
    bool CanAuthenticate { get; }

    /// <summary>Adds the headers that prove it.</summary>
    void AuthenticateRequestHeaders(IDictionary<string, string> headers);
}
