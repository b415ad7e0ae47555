namespace Pawnhollow.Sync;

/// <summary>The access token for the storage of a profile. Schools and families get it in different ways.</summary>
public interface IStorageToken
{
    /// <summary>Sent with every request. Empty if there is none yet: then call <see cref="RefreshToken"/> first.</summary>
    string AuthToken { get; }

    /// <summary>Whether no new token is available until the user signs in again, so that it is useless to request one.</summary>
    bool IsRefused { get; }

    /// <summary>Fetches a new token in place of one that has expired or was rejected.</summary>
    Task RefreshToken(CancellationToken token = default);
}
