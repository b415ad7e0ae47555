using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Stores whether a pupil, a teacher or a parent uses this device, also while no user is signed in.</summary>
public sealed class UserTypeManager : IStartable
{
    private const string StorageKey = "UserType";

    private readonly IAppDataStorage dataStorage;
    private readonly IUserTypeObserver[] observers;
    private UserTypeState state;

    /// <summary>Assumes a teacher until the stored type is loaded, because teachers set up the device.</summary>
    public UserTypeManager(IAppDataStorage dataStorage, IEnumerable<IUserTypeObserver> observers, UserType userType = UserType.Teacher)
    {
        this.dataStorage = dataStorage;
        this.observers = [.. observers];
        state = new UserTypeState { UserType = userType };
        NotifyObservers();
    }

    public UserType UserType
    {
        get => state.UserType;
        set
        {
            if (state.UserType == value) return;
            state.UserType = value;
            NotifyObservers();
            dataStorage.Set(StorageKey, state);
        }
    }

    public void Start()
    {
        if (dataStorage.HasKey(StorageKey)) state = dataStorage.GetSafe<UserTypeState>(StorageKey);
        NotifyObservers();
    }

    private void NotifyObservers()
    {
        foreach (var observer in observers) observer.OnUserType(state.UserType);
    }
}
