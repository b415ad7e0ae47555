using System.Text.RegularExpressions;
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>
/// Stores the email address of a parent and sends it to the parent service, if there is one. Without an address, only a generated user id
/// is stored and nothing is sent. Changes that can't be sent now, such as the end of the newsletter, are sent later.
/// </summary>
public sealed partial class AccountManager(
    IDataStorage storage, ParentsService service, LocaleManager locales, Screens screens, Game game, RoutineScope routineScope, Log log) : IStartable
{
    private const string StorageKey = "Account";
    private const string LateNotice = "late-address";
    private readonly JsonTextSerializer serializer = new(new StoredTypes(), log);
    private Outbox<AddressChange>? outbox;

    public ParentAccount CurrentAccount => field ??= Load();

    /// <summary>Whether the service has rejected the last entry.</summary>
    public bool IsRefused => CurrentAccount.BackendErrors.Count > 0;

    public static bool IsEmail(string text) => EmailFormat.IsMatch(text);

    public void Start()
    {
        if (!service.IsConfigured) return;
        outbox = new Outbox<AddressChange>("unsentAddress.json", SendChange, game, routineScope);
        outbox.Send();
    }

    /// <summary>
    /// Stores address and consent together, or throws and stores neither: a parent who mistypes the address has not agreed to anything.
    /// Stored at once; returns when the service has responded or can't be reached now.
    /// </summary>
    /// <param name="email">Empty to delete the stored address. That ends the newsletter, too.</param>
    /// <param name="newsletter">Whether the parent wants the newsletter.</param>
    /// <param name="pendingOperation">The operation in which the parent waits for the service, if any.</param>
    public async Task Save(string email, bool newsletter, PendingOperation? pendingOperation = null)
    {
        if (email.Length > 0 && !IsEmail(email)) throw new ArgumentException("Email is not properly formatted", nameof(email));
        newsletter &= email.Length > 0;
        (CurrentAccount.Email, CurrentAccount.Newsletter, CurrentAccount.BackendErrors) = (email, newsletter, []);
        SaveLocally();
        if (outbox is null) return;
        // If nothing was sent yet, the service has no newsletter to end.
        var isKnown = CurrentAccount.Registered || outbox.Waiting.Count > 0;
        if (email.Length == 0 && !isKnown) return;
        pendingOperation?.Commit();
        var change = new AddressChange { Email = email, Newsletter = newsletter, IsAwaited = true };
        // Only the newest change counts.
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
            if (storage.HasKey(StorageKey) && serializer.Deserialize<ParentAccount>(storage.GetString(StorageKey)) is { } found)
                return found;
        }
        catch (UnreadableDataException)
        {
            // The serializer has logged the error. The parent can enter the address again.
        }
        var account = new ParentAccount();
        Keep(account);
        return account;
    }

    private void SaveLocally() => Keep(CurrentAccount);

    private void Keep(ParentAccount account) => storage.SetString(StorageKey, serializer.Serialize(account));

    private async Task SendChange(AddressChange change)
    {
        var account = CurrentAccount;
        var request = new ParentAccount { Uuid = account.Uuid, Email = change.Email, Newsletter = change.Newsletter };
        var answer = await Ask();
        if (answer.Errors?.ContainsKey("uuid") == true)
        {
            // The error is about the user id, not the address: the service has lost this user, or has created it although its response was
            // lost. Try again with "create" and "update" swapped.
            account.Registered = !account.Registered;
            answer = await Ask();
        }
        if (!answer.IsAccepted && answer.Errors is not { Count: > 0 }) throw new UnreadableAnswerException("The parent service has not accepted the change.");
        account.Registered |= answer.IsAccepted;
        // Ignore errors of an address that the parent has replaced meanwhile.
        if (outbox!.Waiting.Contains(change)) account.BackendErrors = answer.Errors ?? [];
        SaveLocally();
        if (answer.IsAccepted) screens.Notices.Forget(LateNotice);
        if (!IsRefused) return;
        log.Warn($"The parent service rejected these fields: {string.Join(", ", account.BackendErrors.Keys)}.");
        if (!change.IsAwaited) screens.Notices.Add(LateNotice, change.Email);

        Task<BackendResponse> Ask() => service.SaveUser(request, account.Registered, locales.CurrentLocaleUI.CultureName);
    }
}
