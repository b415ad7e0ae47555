namespace Pawnhollow.Backend;

/// <summary>Provides the token of the signed-in user.</summary>
public interface IAuthorizationTokenProvider
{
    AuthorizationToken? AuthorizationToken { get; }
}
