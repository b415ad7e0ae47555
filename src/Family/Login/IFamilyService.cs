namespace Pawnhollow.Family;

/// <summary>Client of the account service.</summary>
public interface IFamilyService
{
    /// <summary>Returns the user to whom a token belongs.</summary>
    Task<ServiceUser> GetUserData(AuthorizationToken login, CancellationToken token = default);

    /// <summary>Returns whether a new account can have this name.</summary>
    Task<bool> UsernameAvailable(string userName, CancellationToken token = default);

    /// <summary>Creates an anonymous account and returns a token for it.</summary>
    Task<AuthorizationToken> CreateStubUser(CancellationToken token = default);

    /// <summary>
    /// Moves all profiles of an anonymous account to another account. The server then deletes the anonymous one. This game does not use it: children join
    /// an account one by one.
    /// </summary>
    Task MigrateStubUser(string sourceUserId, string sourceAccessToken, string destinationUserId, CancellationToken token = default);
}
