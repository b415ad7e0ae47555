namespace Pawnhollow.Core;

/// <summary>A client that can authenticate its requests.</summary>
public interface IAuthenticable
{
    IAuthenticator? Authenticator { get; set; }
}
