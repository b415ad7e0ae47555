using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>
/// Parental gate of the school version. Open while the teacher tools are unlocked. Otherwise it sets a task that requires reading, or asks
/// for the teacher's code if the school has one and no adult is signed in. Signed-in teachers need no code, because most don't know it.
/// </summary>
public sealed class AdultGate(TeacherMode teacherMode, UserTypeManager userTypes, ILoginAccessController login, Screens screens)
{
    private bool NeedsCode => teacherMode.HasCodes && (!login.LoggedIn || userTypes.UserType == UserType.Student);

    /// <summary>Returns whether the user has passed the gate, and so is an adult.</summary>
    public async Task<bool> Pass() => teacherMode.Active || await screens.Ask<bool>(NeedsCode ? new TeacherCodeView() : new NumberWordsGate());
}
