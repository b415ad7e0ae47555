namespace Pawnhollow.Backend;

/// <summary>Knows the token of whoever is signed in now.</summary>
public interface IAuthorizationTokenProvider
{
    AuthorizationToken? AuthorizationToken { get; }
}
