namespace Pawnhollow.Family;

/// <summary>
/// The accounts of this computer, for the game. They only make it easier to sign in: whatever is wrong with them, the children can play.
/// </summary>
public sealed class SharedKeystore(ISharedLoginStorage storage, LaunchLink link, BackendSettings backend, TimeProvider calendar, Log log)
{
    /// <summary>Whether a tester plays as if this were the only game here. Then it sees no account of the others, and they see none of its own.</summary>
    private readonly bool isAlone = link.BypassesSharedLogin;

    /// <summary>Those with which a parent could be signed in here.</summary>
    public async Task<SharedLoginUsersList> GetUsers()
    {
        var found = new SharedLoginUsersList();
        if (!isAlone) await Try(() => found = storage.Read().Usable(backend.Name, calendar));
        return found;
    }

    /// <summary>Lets other games know an account. One with which no parent could be signed in is left out, if it is checked.</summary>
    public Task Add(SharedLoginUser user, bool isChecked = true) =>
        user.IsValid(calendar) || !isChecked ? Change(list => list.Add(user)) : Task.CompletedTask;

    public Task Remove(string uuid) => Change(list => list.Remove(uuid));

    /// <summary>Forgets all of them, also those of other worlds.</summary>
    public Task Clear() => Try(() => storage.Change(list =>
    {
        list.Users.Clear();
        list.StubUsers.Clear();
    }));

    private Task Change(Action<SharedLoginUsersList> change) => isAlone ? Task.CompletedTask : Try(() => storage.Change(change));

    private async Task Try(Action action)
    {
        try
        {
            // Another game may hold the file for a moment.
            await Work(() =>
            {
                action();
                return true;
            });
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            log.Error(exception, "The accounts that all games of this computer share");
        }
    }
}
