namespace Pawnhollow.Framework;

/// <summary>The stack of open modal sheets. Only the topmost one receives touches and Escape, since it covers the others.</summary>
/// <example><code>
/// await screens.Show(bag);                                        // returns when the bag has closed
/// if (await screens.Ask(new Question("confirm-deletion"))) ...    // closed without an answer, it returns false
/// </code></example>
public sealed class Screens
{
    /// <summary>Canvas order of the lowest sheet: in front of the game's controls, but behind the covers of transitions.</summary>
    private const int LowestOrder = 30;

    private readonly Game game;
    private readonly RoutineScope routineScope;
    private readonly List<Sheet> open = [];

    public Screens(Game game, RoutineScope routineScope)
    {
        (this.game, this.routineScope) = (game, routineScope);
        Notices = new FailureNotices(game.Data, game.Log);
        // Use real time, since the game is paused while the user waits for an operation.
        routineScope.InRealTime = true;
    }

    /// <summary>Failures of which no adult has been told yet.</summary>
    public FailureNotices Notices { get; }

    /// <summary>
    /// Canvas order in front of which new sheets open. The wait indicator sets it, so that a question during a wait appears in front of it.
    /// </summary>
    public int CoveredOrder { get; set; }

    /// <summary>The open sheets, from bottom to top.</summary>
    public IReadOnlyList<Sheet> Open => open;

    /// <summary>
    /// Opens a sheet and waits until it has closed. It also closes if the calling routine is stopped. A sheet outside a
    /// scene gets its own canvas and is destroyed when it closes; one that belongs to a scene is only deactivated.
    /// </summary>
    public Task Show(Sheet sheet) => Show(sheet, () => false, default);

    /// <summary>
    /// Opens a question and returns its answer. This does not wait for the closing animation, so that the effect of the answer, such as a
    /// request to a service, is visible at once. After a passed parental gate, the adult first sees what has failed since the last one.
    /// </summary>
    public async Task<T> Ask<T>(Sheet<T> question, CancellationToken token = default)
    {
        await Show(question, () => question.IsClosing, token);
        if (question.IsGate && question.Answer is true) await Notices.ShowAll(this);
        return question.Answer;
    }

    /// <param name="sheet">Sheet to open.</param>
    /// <param name="canReturn">Returns true when the caller need not wait for the closing animation.</param>
    /// <param name="token">Closes the sheet.</param>
    private async Task Show(Sheet sheet, Func<bool> canReturn, CancellationToken token)
    {
        if (open.Contains(sheet))
        {
            await Until(() => !open.Contains(sheet), token);
            return;
        }
        var focus = game.Input.Focus;
        var focused = focus.IsShown ? focus.Control : null;
        Canvas? ownCanvas = null;
        if (!sheet.GameObject.IsInScene)
        {
            ownCanvas = new Canvas(sheet.GameObject.Name, Math.Max(LowestOrder, CoveredOrder + 1) + open.Count) { sheet };
            (game.Scenes.Active ?? game.Scenes.PersistentScene).Add(ownCanvas.GameObject);
        }
        if (!sheet.GameObject.IsActiveInTree)
        {
            game.Log.Error($"{sheet} can't be shown: its parent object is inactive.");
            return;
        }
        var showing = sheet.Run(async () =>
        {
            open.Add(sheet);
            UpdateCloseButtons();
            try
            {
                await sheet.RunUntilClosed();
            }
            finally
            {
                open.Remove(sheet);
                UpdateCloseButtons();
                ownCanvas?.GameObject.Destroy();
                // A user without a mouse goes on where the sheet was opened, and not at the first control of the screen.
                if (focus.IsShown && focused is { IsActive: true }) focus.Control ??= focused;
            }
        });
        try
        {
            await Until(() => !showing.IsRunning || canReturn(), token);
        }
        finally
        {
            // After the sheet has closed, another caller may have opened it again, so don't close it then.
            if (showing.IsRunning) sheet.Close();
        }
    }

    /// <summary>
    /// Starts an operation that either completes or is undone, even if the screen that asked for it is closed. To show the user that it is
    /// running, use the wait indicator or <see cref="Question.Work"/> instead.
    /// </summary>
    public PendingOperation Begin(Func<PendingOperation, Task> work) => new(routineScope, game, Notices, work);

    private void UpdateCloseButtons()
    {
        foreach (var sheet in open) sheet.ShowCloseButtons(sheet == open[^1]);
    }
}
