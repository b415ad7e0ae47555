namespace Pawnhollow.Family;

/// <summary>Stores on this device who is signed in, and how often the game has been started.</summary>
public sealed class LoginStore
{
    private const string Key = "Session";

    private readonly Secrets secrets;
    private readonly BackendSettings backend;
    private readonly Log log;

    public LoginStore(Secrets secrets, BackendSettings backend, Log log)
    {
        (this.secrets, this.backend, this.log) = (secrets, backend, log);
        Load();
    }

    public StoredLogin Data { get; private set; } = new();

    /// <summary>Whether a parent's account is signed in, not an anonymous one.</summary>
    public bool HasNamedAccount => backend.HasAccounts && Data.UserId.Length > 0 && !Data.IsStubUser;

    public void Save() => secrets.Set(backend.KeyOf(Key), FieldJsonSerializer.Untyped.Serialize(Data));

    /// <summary>Returns whether a parent has declined this shared account, or signed out of it here.</summary>
    public bool HasDeclined(string userId) => Data.Declined.Contains(userId);

    public void Decline(string userId)
    {
        if (!HasDeclined(userId)) Data.Declined.Add(userId);
        Save();
    }

    /// <summary>Deletes the login. The other data in this store stays, such as the number of launches.</summary>
    public void Delete()
    {
        Data = new StoredLogin { StartCount = Data.StartCount, Declined = Data.Declined };
        // On a full disk, the new file can't replace the old one. The next start would then sign in again after a logout.
        secrets.Delete(backend.KeyOf(Key));
        Save();
    }

    /// <summary>Deletes the login and all other data in this store.</summary>
    public void Clear()
    {
        Data = new StoredLogin();
        Delete();
    }

    /// <summary>
    /// Loads the login. Unreadable data counts as none: the parent signs in again, and the profiles are still on this device.
    /// </summary>
    private void Load()
    {
        if (secrets.Find(backend.KeyOf(Key)) is not { } text) return;
        try
        {
            Data = FieldJsonSerializer.Untyped.Deserialize<StoredLogin>(text) ?? throw new UnreadableDataException("It is empty.");
        }
        catch (UnreadableDataException exception)
        {
            log.Error(exception, "Could not read the stored login. A parent has to sign in again");
        }
    }
}
