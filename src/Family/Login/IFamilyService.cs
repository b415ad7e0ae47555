namespace Pawnhollow.Family;

/// <summary>Knows the accounts of the family.</summary>
public interface IFamilyService
{
    /// <summary>Tells to whom a token belongs.</summary>
    Task<ServiceUser> GetUserData(AuthorizationToken login, CancellationToken token = default);

    /// <summary>Whether a new account can be called so.</summary>
    Task<bool> UsernameAvailable(string userName, CancellationToken token = default);

    /// <summary>Makes an account without a name, and signs it in.</summary>
    Task<AuthorizationToken> CreateStubUser(CancellationToken token = default);

    /// <summary>Gives all children of an account without a name to another one. The account is gone afterwards.</summary>
    Task MigrateStubUser(string sourceUserId, string sourceAccessToken, string destinationUserId, CancellationToken token = default);
}
