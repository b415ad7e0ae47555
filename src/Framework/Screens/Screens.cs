namespace Pawnhollow.Framework;

/// <summary>
/// All that lies over the game just now, one sheet on top of the other. Only the topmost hears Escape and touches, since it covers the
/// others.
/// </summary>
/// <example><code>
/// await screens.Show(bag);                                        // ends when it is gone
/// if (await screens.Ask(new Question("Profiles.Delete"))) ...     // dismissed, the answer is no
/// </code></example>
public sealed class Screens
{
    /// <summary>The order of the canvas of the first one: before all that belongs to play.</summary>
    private const int InFront = 30;

    private readonly Game game;
    private readonly RoutineScope routineScope;
    private readonly List<Sheet> open = [];

    public Screens(Game game, RoutineScope routineScope)
    {
        (this.game, this.routineScope) = (game, routineScope);
        News = new FailureNotices(game.Data, game.Log);
        // The game rests while somebody waits for it.
        routineScope.InRealTime = true;
    }

    /// <summary>What grown-ups have yet to hear.</summary>
    public FailureNotices News { get; }

    /// <summary>
    /// Sheets that are shown from now on lie in front of this order, such as a question that is asked while the waiting sign is there.
    /// </summary>
    public int Behind { get; set; }

    /// <summary>From the undermost to the topmost.</summary>
    public IReadOnlyList<Sheet> Open => open;

    /// <summary>
    /// Shows it and waits until it is gone. It goes too when the one who waits is stopped, or its token cancelled. One that has no place
    /// yet lies in front of everything and ends with its closing; one that hangs in a scene sleeps there until the next time.
    /// </summary>
    public Task Show(Sheet sheet, CancellationToken token = default) => Show(sheet, () => false, token);

    /// <summary>
    /// Shows it and ends with its answer. It goes by itself meanwhile: what the answer begins is seen at once, such as that a service is asked.
    /// Behind each gate a grown-up hears first what has not worked since the last one was there.
    /// </summary>
    public async Task<T> Ask<T>(Sheet<T> question, CancellationToken token = default)
    {
        await Show(question, () => question.IsClosing, token);
        if (question.IsGate && question.Answer is true) await News.Tell(this);
        return question.Answer;
    }

    /// <param name="sheet">What is shown.</param>
    /// <param name="isEnough">Whether the caller need not wait until it is gone.</param>
    /// <param name="token">Closes it.</param>
    private async Task Show(Sheet sheet, Func<bool> isEnough, CancellationToken token)
    {
        if (open.Contains(sheet))
        {
            await Until(() => !open.Contains(sheet), token);
            return;
        }
        Canvas? own = null;
        if (!sheet.GameObject.IsInScene)
        {
            own = new Canvas(sheet.GameObject.Name, Math.Max(InFront, Behind + 1) + open.Count) { sheet };
            (game.Scenes.Active ?? game.Scenes.PersistentScene).Add(own.GameObject);
        }
        if (!sheet.GameObject.IsActiveInTree)
        {
            game.Log.Error($"{sheet} can't be shown: what it hangs in sleeps.");
            return;
        }
        var life = sheet.Run(async () =>
        {
            open.Add(sheet);
            ShowOneCross();
            try
            {
                await sheet.RunUntilClosed();
            }
            finally
            {
                open.Remove(sheet);
                ShowOneCross();
                own?.GameObject.Destroy();
            }
        });
        try
        {
            await Until(() => !life.IsRunning || isEnough(), token);
        }
        finally
        {
            // Once it is gone, another caller may show it already.
            if (life.IsRunning) sheet.Close();
        }
    }

    /// <summary>
    /// Begins work that ends whole or not at all, whatever happens to the screen that has asked for it. Who wants the user to see that it
    /// takes its time uses the waiting sign, or the <see cref="Question.Work"/> of a question.
    /// </summary>
    public PendingOperation Begin(Func<PendingOperation, Task> work) => new(routineScope, game, News, work);

    private void ShowOneCross()
    {
        foreach (var sheet in open) sheet.ShowCrosses(sheet == open[^1]);
    }
}
