namespace Pawnhollow.Family;

/// <summary>Remembers on this device who is signed in, and how often the family has played.</summary>
public sealed class LoginStore
{
    private const string Key = "Session";

    private readonly Secrets secrets;
    private readonly BackendSettings backend;
    private readonly Log log;
    private string told = "";

    public LoginStore(Secrets secrets, BackendSettings backend, Log log)
    {
        (this.secrets, this.backend, this.log) = (secrets, backend, log);
        Load();
    }

    /// <summary>Another account is signed in, or none any more. It brings what <see cref="UserIdOrDefault"/> gives then.</summary>
    public event Action<string>? UserIdChanged;

    public StoredLogin Data { get; private set; } = new();

    public string UserIdOrDefault => Data.UserId.Length > 0 ? Data.UserId : Data.DefaultUserId;

    /// <summary>What can't be read counts as nothing: then the parent signs in anew, and the children are still here.</summary>
    public void Load()
    {
        if (secrets.Find(backend.KeyOf(Key)) is { } text)
        {
            try
            {
                Data = FieldJsonSerializer.Plain.Deserialize<StoredLogin>(text) ?? throw new UnreadableDataException("It is empty.");
            }
            catch (UnreadableDataException exception)
            {
                log.Error(exception, "The login of the last time, so that somebody has to sign in again");
            }
        }
        Data.BackendEnvironment = backend.BackendEnvironment;
        if (Data.DefaultUserId.Length == 0) Data.GenerateDefaultUserId();
        told = UserIdOrDefault;
    }

    public void Save()
    {
        secrets.Set(backend.KeyOf(Key), FieldJsonSerializer.Plain.Serialize(Data));
        if (told == UserIdOrDefault) return;
        told = UserIdOrDefault;
        UserIdChanged.Raise(told);
    }

    /// <summary>Whether a parent has said that he does not want to use an account of another game here.</summary>
    public bool HasDeclined(string userId) => Data.Declined.Contains(userId);

    public void Decline(string userId)
    {
        if (!HasDeclined(userId)) Data.Declined.Add(userId);
        Save();
    }

    /// <summary>Forgets who is signed in, and nothing else that is kept here.</summary>
    public void Delete()
    {
        Data = new StoredLogin
        {
            BackendEnvironment = backend.BackendEnvironment,
            StartCount = Data.StartCount,
            Declined = Data.Declined,
            MigratingFrom = Data.MigratingFrom,
        };
        Data.GenerateDefaultUserId();
        Save();
    }
}
