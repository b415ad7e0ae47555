using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// The language of the pupil who plays, or is about to, which it finds again on every device. The pupil who comes after it, and teachers and
/// parents, are spoken to in that of the computer.
/// </summary>
public sealed class SchoolLanguage(IProfileManager children, IProfileSessionManager sessions, UserTypeManager userTypes, SceneList scenes,
    Lazy<ISyncProfileManager> sync, Routines routines) : IProfileLanguage, IStarted
{
    public event Action? Changed;

    /// <summary>Another language was chosen for the child.</summary>
    public event Action<string>? OnLocaleSelected;

    /// <summary>An empty language stands for that of the computer.</summary>
    public bool HasProfile => true;

    public string CultureName
    {
        get => Child?.CultureName ?? "";
        set
        {
            if (Child is not { } child) return;
            child.CultureName = value;
            children.Update(child);
            OnLocaleSelected.Raise(value);
        }
    }

    private IProfile? Child => sessions.Current?.Profile ?? (userTypes.UserType == UserType.Student ? children.Current : null);

    public void Started()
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
        if (Child is { } child) _ = routines.Run(() => Send(child));
    }

    private async Task Send(IProfile child)
    {
        try
        {
            await sync.Value.SynchronizedUpdate(child);
        }
        catch (SynchronizationException)
        {
            // It is kept here, and sent the next time.
        }
    }
}
