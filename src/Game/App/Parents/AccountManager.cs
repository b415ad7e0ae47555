using System.Text.RegularExpressions;
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>
/// Keeps the address of a parent, and tells it to the service for parents where there is one. Before a parent has given one, only the id
/// of the user is kept, and nothing is sent.
/// </summary>
public sealed partial class AccountManager(
    IDataStorage storage, ParentsService service, LocaleManager locales, Routines routines, Log log)
{
    private const string AccountManagementKey = "Account";
    private readonly JsonTextSerializer serializer = new(new StoredTypes(), log);
    private Routine? telling;

    public ParentAccount CurrentAccount => field ??= Load();

    public static bool IsEmail(string text) => EmailFormat.IsMatch(text);

    /// <summary>
    /// Keeps both or neither: a parent who mistypes the address has not agreed to anything. It is kept at once; what this gives ends when the
    /// service knows it, too.
    /// </summary>
    public Task Save(string email, bool newsletter)
    {
        if (!IsEmail(email)) throw new ArgumentException("Email is not properly formatted", nameof(email));
        (CurrentAccount.Email, CurrentAccount.Newsletter) = (email, newsletter);
        SaveLocally();
        if (!service.IsThere) return Task.CompletedTask;
        var before = telling;
        telling = routines.Run(() => Synchronize(before));
        return telling.AsTask();
    }

    [GeneratedRegex(@".+@.+\.+")]
    private static partial Regex EmailFormat { get; }

    private ParentAccount Load()
    {
        try
        {
            if (storage.HasKey(AccountManagementKey) && serializer.Deserialize<ParentAccount>(storage.GetString(AccountManagementKey)) is { } found)
                return found;
        }
        catch (UnreadableDataException)
        {
            // The log knows it, and the parent can type it again.
        }
        var account = new ParentAccount();
        Keep(account);
        return account;
    }

    private void SaveLocally() => Keep(CurrentAccount);

    private void Keep(ParentAccount account) => storage.SetString(AccountManagementKey, serializer.Serialize(account));

    /// <summary>Tells the service what the parent has entered. Without internet it hears of that with the next change.</summary>
    private async Task Synchronize(Routine? before)
    {
        // Two at once would both create the parent.
        if (before is { IsRunning: true }) await Until(() => !before.IsRunning);
        var account = CurrentAccount;
        var answer = await service.Tell(account, account.Registered, locales.CurrentLocaleUI.CultureName);
        account.BackendErrors = answer.Errors ?? [];
        account.Registered |= answer.IsTaken;
        if (account.BackendErrors.Count > 0) log.Warn($"The service for parents refused {string.Join(", ", account.BackendErrors.Keys)}.");
        SaveLocally();
    }
}
