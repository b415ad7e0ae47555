using Pawnhollow.Scenes;

namespace Pawnhollow.School;

/// <summary>
/// The door before all that only a grown-up may do on a computer of a school. It is open while the teacher's tools are. Else it asks for
/// the teacher's code, and where a school has none, it sets a task for which one has to read.
/// </summary>
public sealed class AdultGate(TeacherMode tools, UserTypeManager userTypes, Screens screens)
{
    private const string Close = "Pebblecap.StatusMenu.CloseToolsDialogMessage";

    /// <summary>Whether a grown-up is here.</summary>
    public async Task<bool> Pass() => tools.Active || await Ask(tools.HasCodes);

    /// <summary>
    /// The same before a user is signed out. Most teachers have never heard of the code, and their next login opens the tools: they get out without.
    /// </summary>
    public async Task<bool> PassBeforeLogout() => tools.Active || await Ask(tools.HasCodes && userTypes.UserType == UserType.Student);

    /// <summary>Whether the tools are to be closed. It says by what they are opened again, and no code: children read it as well.</summary>
    public Task<bool> AskToClose()
    {
        if (!tools.HasCodes) return screens.Confirm(Close + "WithoutCode");
        return tools.CodeNumber > 1 ? screens.Confirm(Close + "OfNext", tools.CodeNumber) : screens.Confirm(Close);
    }

    private Task<bool> Ask(bool forCode) => screens.Ask<bool>(forCode ? new TeacherCodeView() : new NumberWordsGate());
}
