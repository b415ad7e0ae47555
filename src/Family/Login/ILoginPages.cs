namespace Pawnhollow.Family;

/// <summary>Lets a parent sign in, or get an account, outside the game.</summary>
public interface ILoginPages
{
    /// <summary>Whether a parent is on such a page just now.</summary>
    bool IsOpen { get; }

    /// <summary>What a parent can type into a browser to come to the page that is open, where none has opened by itself.</summary>
    string? AddressToType { get; }

    /// <summary>Ends when the parent comes back from there.</summary>
    Task<AuthorizationToken> Open(AuthenticationChoice choice, CancellationToken token = default);
}
