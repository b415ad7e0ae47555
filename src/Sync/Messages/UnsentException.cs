namespace Pawnhollow.Sync;

/// <summary>
/// Unsent data, such as a request of an adult, would stay behind at a logout. It waits in a file until this account is signed in here
/// again.
/// </summary>
public sealed class UnsentException(string file, Exception? inner)
    : ServiceException($"Unsent data in {file} waits for the next login", inner);
