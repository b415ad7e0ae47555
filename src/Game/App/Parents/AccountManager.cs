using System.Text.RegularExpressions;
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>
/// Keeps the address of a parent, and tells it to the service for parents where there is one. Before a parent has given one, only the id
/// of the user is kept, and nothing is sent. What the service does not hear today, such as that nobody wants the newsletter any more, it hears later.
/// </summary>
public sealed partial class AccountManager(
    IDataStorage storage, ParentsService service, LocaleManager locales, Screens screens, Game game, RoutineScope routineScope, Log log) : IStartable
{
    private const string AccountManagementKey = "Account";
    private const string Late = "late-address";
    private readonly JsonTextSerializer serializer = new(new StoredTypes(), log);
    private Outbox<AddressChange>? outbox;

    public ParentAccount CurrentAccount => field ??= Load();

    /// <summary>Whether the service has refused what the parent has entered last.</summary>
    public bool IsRefused => CurrentAccount.BackendErrors.Count > 0;

    public static bool IsEmail(string text) => EmailFormat.IsMatch(text);

    public void Start()
    {
        if (!service.IsThere) return;
        outbox = new Outbox<AddressChange>("unsentAddress.json", Tell, game, routineScope);
        outbox.Send();
    }

    /// <summary>
    /// Keeps both or neither: a parent who mistypes the address has not agreed to anything. It is kept at once; what this gives ends when the
    /// service has answered, or can't now.
    /// </summary>
    /// <param name="email">The address.</param>
    /// <param name="newsletter">Whether it may be used for the newsletter.</param>
    /// <param name="pendingOperation">In which the parent waits for the service.</param>
    public async Task Save(string email, bool newsletter, PendingOperation? pendingOperation = null)
    {
        if (!IsEmail(email)) throw new ArgumentException("Email is not properly formatted", nameof(email));
        (CurrentAccount.Email, CurrentAccount.Newsletter, CurrentAccount.BackendErrors) = (email, newsletter, []);
        SaveLocally();
        if (outbox is null) return;
        pendingOperation?.Commit();
        var change = new AddressChange { Email = email, Newsletter = newsletter, IsAwaited = true };
        // Only the last word of a parent counts.
        outbox.Forget(_ => true);
        outbox.Add(change);
        await Until(() => !outbox.IsSending || !outbox.Waiting.Contains(change) || pendingOperation is { IsAbandoned: true });
        change.IsAwaited = false;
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

    private async Task Tell(AddressChange change)
    {
        var account = CurrentAccount;
        var told = new ParentAccount { Uuid = account.Uuid, Email = change.Email, Newsletter = change.Newsletter };
        var answer = await Ask();
        if (answer.Errors?.ContainsKey("uuid") == true)
        {
            // Nothing is wrong with the address: the service has lost this parent, or has taken him in when its answer was lost.
            account.Registered = !account.Registered;
            answer = await Ask();
        }
        if (!answer.IsTaken && answer.Errors is not { Count: > 0 }) throw new UnreadableAnswerException("The service for parents has not taken the change.");
        account.Registered |= answer.IsTaken;
        // The parent may have entered another one meanwhile.
        if (outbox!.Waiting.Contains(change)) account.BackendErrors = answer.Errors ?? [];
        SaveLocally();
        if (answer.IsTaken) screens.News.Forget(Late);
        if (!IsRefused) return;
        log.Warn($"The service for parents refused {string.Join(", ", account.BackendErrors.Keys)}.");
        if (!change.IsAwaited) screens.News.Add(Late, change.Email);

        Task<BackendResponse> Ask() => service.Tell(told, account.Registered, locales.CurrentLocaleUI.CultureName);
    }
}
