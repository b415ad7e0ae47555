namespace Pawnhollow.Sync;

/// <summary>Opens the storage of a child. It is all that a school or a family has to give for that.</summary>
public interface IStorageToken
{
    /// <summary>Goes with every request. Empty until one was asked for: then the storage refuses, and one is fetched.</summary>
    string AuthToken { get; }

    /// <summary>Whether there will be no other until the user signs in anew, so that asking for one is of no use.</summary>
    bool IsRefused { get; }

    /// <summary>Gets the next one in place of one that was refused.</summary>
    Task RefreshToken(CancellationToken token = default);
}
