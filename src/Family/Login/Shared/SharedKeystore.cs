namespace Pawnhollow.Family;

/// <summary>
/// The accounts that all games on this computer share. They only make signing in easier, so an error is logged and never keeps a child from
/// playing.
/// </summary>
public sealed class SharedKeystore(ISharedLoginStorage storage, LaunchLink link, BackendSettings backend, TimeProvider calendar, Log log)
{
    /// <summary>
    /// Whether a tester simulates a computer with this game only. Then it neither reads the accounts of other games nor shares its own.
    /// </summary>
    private readonly bool isIsolated = link.BypassesSharedLogin;

    /// <summary>Returns the shared accounts to which a parent can sign in on this computer.</summary>
    public async Task<SharedLoginUsersList> GetUsers()
    {
        var found = new SharedLoginUsersList();
        if (!isIsolated) await Try(() => found = storage.Read().Usable(backend.Name, calendar));
        return found;
    }

    /// <summary>Returns whether a parent has signed in to a named account in any game on this computer. Its login may have expired.</summary>
    public async Task<bool> HasNamedAccount()
    {
        var hasNamed = false;
        if (!isIsolated) await Try(() => hasNamed = storage.Read().Users.Exists(user => user.Environment == backend.Name));
        return hasNamed;
    }

    /// <summary>
    /// Shares an account with other games. With <paramref name="isChecked"/>, an account that no game could sign in to is left out.
    /// </summary>
    public Task Add(SharedLoginUser user, bool isChecked = true) =>
        user.IsValid(calendar) || !isChecked ? Change(list => list.Add(user)) : Task.CompletedTask;

    public Task Remove(string uuid) => Change(list => list.Remove(uuid));

    /// <summary>Removes all accounts, also those of other environments.</summary>
    public Task Clear() => Try(() => storage.Change(list =>
    {
        list.Users.Clear();
        list.StubUsers.Clear();
    }));

    private Task Change(Action<SharedLoginUsersList> change) => isIsolated ? Task.CompletedTask : Try(() => storage.Change(change));

    private async Task Try(Action action)
    {
        try
        {
            // Another game may lock the file for a moment, so don't block the frame.
            await Work(() =>
            {
                action();
                return true;
            });
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            log.Error(exception, "Could not read or change the accounts that all games on this computer share");
        }
    }
}
