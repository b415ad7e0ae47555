namespace Pawnhollow.School;

/// <summary>
/// Locks the teacher tools after ten minutes without a touch, also while the computer sleeps or the teacher uses another window. A page that
/// is still open stays open, but the next touch only asks for an adult.
/// </summary>
public sealed class TeacherModeTimeout(TeacherMode teacherMode, AdultGate gate, Screens screens, Game game, RoutineScope routineScope)
    : IStartable, IUpdatable, IDisposable
{
    private static readonly TimeSpan Timeout = TimeSpan.FromMinutes(10);

    private DateTimeOffset lastUse;

    /// <summary>Whether the timeout has locked a page that a teacher has left open. The next touch only asks for an adult.</summary>
    private bool isPageLocked;

    public void Start() => game.Input.Handling += LockAfterTimeout;

    public void Dispose() => game.Input.Handling -= LockAfterTimeout;

    public void Update()
    {
        if (!teacherMode.Active || game.Input.WasUsed) lastUse = game.Calendar.GetUtcNow();
        if (!isPageLocked) return;
        var hasPage = screens.Open.Count > 0;
        isPageLocked = hasPage && !game.Input.WasUsed;
        game.Input.Enabled = !isPageLocked;
        if (hasPage && !isPageLocked) _ = routineScope.Run(AskForAdult);
    }

    /// <summary>Runs before the input of a frame, because a computer that wakes up reports the taps that woke it at once.</summary>
    private void LockAfterTimeout()
    {
        // The clock may also have been set back.
        if (!teacherMode.Active || (game.Calendar.GetUtcNow() - lastUse).Duration() < Timeout) return;
        teacherMode.Active = false;
        isPageLocked = true;
        game.Input.Enabled = false;
    }

    /// <summary>Unlocks the tools for an adult. Otherwise closes the teacher's pages, because a child needs a way back to the game.</summary>
    private async Task AskForAdult()
    {
        var pages = screens.Open.ToArray();
        if (await gate.Pass()) teacherMode.Active = true;
        else foreach (var page in pages) page.Close();
    }
}
