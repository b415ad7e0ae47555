namespace Pawnhollow.Core;

/// <summary>A client whose requests can prove who is asking.</summary>
public interface IAuthenticable
{
    IAuthenticator? Authenticator { get; set; }
}
