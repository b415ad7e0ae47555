using Pawnhollow.Backend;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// The language of the pupil who plays, or is about to, which it finds again on every device. Everybody else hears the language of the
/// computer, and so does a pupil who has none. A language that is chosen while the game speaks to a pupil becomes that of the pupil, else
/// that of the computer.
/// </summary>
public sealed class SchoolLanguage(IProfileManager children, IProfileSessionManager sessions, UserTypeManager userTypes, LoginAccessController login,
    Preferences preferences, SceneList scenes, Lazy<PupilEditor> care) : IProfileLanguage, IStartable
{
    private const string KeyOfComputer = "school-language";

    public event Action? Changed;

    /// <summary>Another language was chosen.</summary>
    public event Action<string>? LocaleSelected;

    /// <summary>An empty language stands for that of the system.</summary>
    public bool HasProfile => true;

    public string CultureName
    {
        get => Child?.CultureName is { Length: > 0 } own ? own : preferences.Get(KeyOfComputer);
        set
        {
            if (Child is { } child)
            {
                child.CultureName = value;
                children.Update(child);
            }
            else
            {
                preferences.Set(KeyOfComputer, value);
            }
            LocaleSelected.Raise(value);
        }
    }

    private IProfile? Child => sessions.Current?.Profile
        ?? (userTypes.UserType == UserType.Student && login.CurrentUser is { } pupil ? children.Get(pupil.Id) : null);

    public void Start()
    {
        children.Selected += _ => Changed.Raise();
        children.Updated += child =>
        {
            if (child.Equals(Child)) Changed.Raise();
        };
        scenes.SceneLoaded += scene =>
        {
            if (scene.Name is nameof(ProfileContext) or nameof(MainMenu) or nameof(Login)) Changed.Raise();
        };
    }

    public void Synchronize()
    {
        if (Child is { } child) care.Value.Send(child);
    }
}
