using Pawnhollow.Scenes;

namespace Pawnhollow.School;

/// <summary>
/// Parental gate of the school version. Open while the teacher tools are unlocked. Otherwise it asks for the teacher's code or, if the
/// school has none, sets a task that requires reading.
/// </summary>
public sealed class AdultGate(TeacherMode teacherMode, UserTypeManager userTypes, Screens screens)
{
    private const string Close = "Pebblecap.StatusMenu.CloseToolsDialogMessage";

    /// <summary>Returns whether the user has passed the gate, and so is an adult.</summary>
    public async Task<bool> Pass() => teacherMode.Active || await Ask(teacherMode.HasCodes);

    /// <summary>
    /// Like <see cref="Pass"/>, but asks for the code only if a pupil is signed in. Most teachers don't know the code and must be able to
    /// sign out; their next login unlocks the tools.
    /// </summary>
    public async Task<bool> PassBeforeLogout() => teacherMode.Active || await Ask(teacherMode.HasCodes && userTypes.UserType == UserType.Student);

    /// <summary>
    /// Asks whether to lock the teacher tools. The text says which code unlocks them again, but not the code itself, because children read
    /// it as well.
    /// </summary>
    public Task<bool> AskToClose()
    {
        if (!teacherMode.HasCodes) return screens.Confirm(Close + "WithoutCode");
        return teacherMode.CodeNumber > 1 ? screens.Confirm(Close + "OfNext", teacherMode.CodeNumber) : screens.Confirm(Close);
    }

    private Task<bool> Ask(bool byCode) => screens.Ask<bool>(byCode ? new TeacherCodeView() : new NumberWordsGate());
}
