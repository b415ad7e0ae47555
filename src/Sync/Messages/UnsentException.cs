namespace Pawnhollow.Sync;

/// <summary>
/// Some data of this account, such as a request of an adult, has not reached the server, so it would stay behind at a logout. It waits in a
/// file until the account is signed in here again.
/// </summary>
public sealed class UnsentException(string file, Exception? inner)
    : ServiceException($"Unsent data in {file} waits for the next login", inner);
