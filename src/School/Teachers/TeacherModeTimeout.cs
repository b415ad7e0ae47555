using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Locks the teacher tools after ten minutes without a touch, also while the computer sleeps or the teacher uses another window. A page that
/// is still open stays as it is, but the next touch only asks for an adult.
/// </summary>
public sealed class TeacherModeTimeout(TeacherMode teacherMode, AdultGate gate, Screens screens, Game game, RoutineScope routineScope) : IUpdatable
{
    private static readonly TimeSpan Timeout = TimeSpan.FromMinutes(10);

    private DateTimeOffset lastUse;

    /// <summary>Whether a teacher's page is open that ignores all input.</summary>
    private bool isPageLocked;

    public void Update()
    {
        var now = game.Calendar.GetUtcNow();
        // The clock may also have been set back.
        if (teacherMode.Active && (now - lastUse).Duration() >= Timeout)
        {
            teacherMode.Active = false;
            isPageLocked = true;
        }
        if (!teacherMode.Active || game.Input.WasUsed) lastUse = now;
        if (!isPageLocked) return;
        var hasPage = screens.Open.Count > 0;
        isPageLocked = hasPage && !game.Input.WasUsed;
        game.Input.Enabled = !isPageLocked;
        if (hasPage && !isPageLocked) _ = routineScope.Run(AskForAdult);
    }

    /// <summary>Unlocks the tools for an adult. Otherwise closes the teacher's pages, because a child needs a way back to the game.</summary>
    private async Task AskForAdult()
    {
        var pages = screens.Open.ToArray();
        if (await gate.Pass()) teacherMode.Active = true;
        else foreach (var page in pages) page.Close();
    }
}
