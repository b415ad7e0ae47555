using Pawnhollow.Backend;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Selects the language. A pupil has its own on all its devices; adults, and pupils without one, use that of the computer. A new choice is
/// stored for the current pupil if there is one, else for the computer.
/// </summary>
public sealed class SchoolLanguage(IProfileManager children, IProfileSessionManager sessions, UserTypeManager userTypes, LoginAccessController login,
    Preferences preferences, SceneList scenes, PupilEditor editor) : IProfileLanguage, IStartable
{
    private const string ComputerLanguageKey = "school-language";

    public event Action? Changed;

    /// <summary>Raised when the user selects a language.</summary>
    public event Action<string>? LocaleSelected;

    /// <summary>Always true: without a profile, the language of the computer counts. If that is empty, the system decides.</summary>
    public bool HasProfile => true;

    public string CultureName
    {
        get => Child?.CultureName is { Length: > 0 } own ? own : preferences.Get(ComputerLanguageKey);
        set
        {
            if (Child is { } child)
            {
                child.CultureName = value;
                children.Update(child);
            }
            else
            {
                preferences.Set(ComputerLanguageKey, value);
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
        if (Child is { } child) editor.Send(child);
    }
}
