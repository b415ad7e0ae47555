namespace Pawnhollow.Family;

/// <summary>Browser pages on which a parent signs in or creates an account.</summary>
public interface ILoginPages
{
    /// <summary>Whether a login page is open, and the game waits for the parent.</summary>
    bool IsOpen { get; }

    /// <summary>Address that a parent can type to reach the open page if no browser has opened by itself.</summary>
    string? AddressToType { get; }

    /// <summary>Opens a page and waits until the parent has finished there.</summary>
    /// <param name="choice">Whether to sign in or to create an account.</param>
    Task<AuthorizationToken> Open(AuthenticationChoice choice, CancellationToken token = default);
}
