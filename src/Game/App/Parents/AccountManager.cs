using System.Net.Http;
using System.Text.RegularExpressions;
using Pawnhollow.Backend;
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>
/// Keeps the address of a parent, and tells it to the service for parents where there is one. Before somebody has given one, nothing
/// is kept and nothing is sent.
/// </summary>
public sealed partial class AccountManager(
    IDataStorage storage, WebRequests requests, LocaleManager locales, Routines routines, Log log, ServiceAddresses? addresses = null)
{
    private const string AccountManagementKey = "Account";
    private readonly JsonTextSerializer serializer = new(new StoredTypes(), log);

    public ParentAccount CurrentAccount => field ??= Load();

    public static bool IsEmail(string text) => EmailFormat.IsMatch(text);

    /// <summary>Both or neither: whoever mistypes the address has not agreed to anything.</summary>
    public void Save(string email, bool newsletter)
    {
        if (!IsEmail(email)) throw new ArgumentException("Email is not properly formatted", nameof(email));
        (CurrentAccount.Email, CurrentAccount.Newsletter) = (email, newsletter);
        SaveLocally();
        if (addresses is { Parents.Length: > 0 }) _ = routines.Run(() => Synchronize(addresses.Parents));
    }

    [GeneratedRegex(@".+@.+\.+")]
    private static partial Regex EmailFormat { get; }

    private ParentAccount Load()
    {
        if (!storage.HasKey(AccountManagementKey)) return new ParentAccount();
        try
        {
            return serializer.Deserialize<ParentAccount>(storage.GetString(AccountManagementKey)) ?? new ParentAccount();
        }
        catch (UnreadableDataException)
        {
            // The log knows it, and the parent can type it again.
            return new ParentAccount();
        }
    }

    private void SaveLocally() => storage.SetString(AccountManagementKey, serializer.Serialize(CurrentAccount));

    /// <summary>Whoever has no internet tells it with the next change.</summary>
    private async Task Synchronize(string address)
    {
        var account = CurrentAccount;
        using var request = new HttpRequestMessage(HttpMethod.Post, address)
        {
            Content = new FormUrlEncodedContent(new Dictionary<string, string>
            {
                ["action"] = account.Registered ? "update_user" : "create_user",
                ["uuid"] = account.Uuid,
                ["email"] = account.Email!,
                ["newsletter"] = account.Newsletter ? "true" : "false",
                ["locale"] = locales.CurrentLocaleUI.CultureName,
            }),
        };
        try
        {
            var response = FieldJsonSerializer.Plain.Deserialize<BackendResponse>((await requests.Send(request)).Text);
            account.BackendErrors = response?.Errors ?? [];
        }
        catch (WebRequestException exception)
        {
            log.Info($"The service for parents could not be told: {exception.Message}");
            return;
        }
        account.Registered |= account.BackendErrors.Count == 0;
        foreach (var (name, errors) in account.BackendErrors)
            log.Warn($"The service for parents refused \"{name}\": {string.Join(", ", errors.Select(error => error.Code))}");
        SaveLocally();
    }
}
