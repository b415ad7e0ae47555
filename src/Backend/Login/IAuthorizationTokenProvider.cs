namespace Pawnhollow.Backend;

/// <summary>Knows the token of the user who is signed in now.</summary>
public interface IAuthorizationTokenProvider
{
    AuthorizationToken? AuthorizationToken { get; }
}
