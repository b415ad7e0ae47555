using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Stores whether a pupil, a teacher or a parent uses this device, also while no user is signed in. Tells the login page whether a pupil or an
/// adult signs in.
/// </summary>
public sealed class UserTypeManager(IAppDataStorage dataStorage, OAuthSettings login) : IStartable
{
    private const string StorageKey = "UserType";

    /// <summary>A new device begins with a teacher, because teachers set it up.</summary>
    private UserTypeState state = new() { UserType = UserType.Teacher };

    public UserType UserType
    {
        get => state.UserType;
        set
        {
            if (state.UserType == value) return;
            state.UserType = value;
            UpdateLoginPage();
            dataStorage.Set(StorageKey, state);
        }
    }

    public void Start()
    {
        if (dataStorage.HasKey(StorageKey)) state = dataStorage.GetSafe<UserTypeState>(StorageKey);
        UpdateLoginPage();
    }

    private void UpdateLoginPage() => login.AdditionalAuthorizationParameters["user_type"] = UserType == UserType.Student ? "profile" : "user";
}
