using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Remembers whether a pupil, a teacher or a parent uses this device, also when no user is signed in.</summary>
public sealed class UserTypeManager : IStartable
{
    private const string StorageKey = "UserType";

    private readonly IFullDataStorage dataStorage;
    private readonly IUserTypeObserver[] observers;
    private UserTypeState state;

    /// <summary>Until the stored one is read it is a teacher, who sets up the device.</summary>
    public UserTypeManager(IFullDataStorage dataStorage, IEnumerable<IUserTypeObserver> observers, UserType userType = UserType.Teacher)
    {
        this.dataStorage = dataStorage;
        this.observers = [.. observers];
        state = new UserTypeState { UserType = userType };
        Announce();
    }

    public UserType UserType
    {
        get => state.UserType;
        set
        {
            if (state.UserType == value) return;
            state.UserType = value;
            Announce();
            dataStorage.Set(StorageKey, state);
        }
    }

    public void Start()
    {
        if (dataStorage.HasKey(StorageKey)) state = dataStorage.GetSafe<UserTypeState>(StorageKey);
        Announce();
    }

    private void Announce()
    {
        foreach (var observer in observers) observer.OnUserType(state.UserType);
    }
}
