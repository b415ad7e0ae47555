using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Plays on a board: queues the child's taps and lets the rulers of the board set up, take their turns and set down.
/// Boards hand play to each other by <see cref="SetDownPlaySession"/> here and <see cref="LaunchSession"/> there.
/// </summary>
public sealed class BoardController : Component
{
    [Inject(Optional = true)] private AudioSystem? audio = null;

    private BoardRuler[] rulers = [];
    private int launches;

    /// <summary>The session that was launched last, or the end of one that was forced down.</summary>
    private Routine? playing;
    private IDisposable? rest;

    /// <summary>Where a session is.</summary>
    public enum State
    {
        StandingBy,
        SettingUp,
        Playing,
        SettingDown,
    }

    [Self] public Board Board { get; private set; } = null!;

    [Self] public BoardPieceSwitcher Switcher { get; private set; } = null!;

    public State CurrentState { get; private set; }

    /// <summary>Whether the child starts here.</summary>
    public bool SetUpAtStart { get; set; }

    /// <summary>Keep every tap; otherwise only the newest waits.</summary>
    public bool AllowComboMoves { get; set; }

    public AudioEvent? AudioTouch { get; set; }

    public bool Paused => rest is not null;

    /// <summary>The points of the world that the child tapped and no ruler has taken yet.</summary>
    public Queue<Vector2> Moves { get; } = new();

    public void PausePlaySession() => rest ??= Game.Clock.Pause();

    public void ResumePlaySession()
    {
        rest?.Dispose();
        rest = null;
    }

    /// <summary>
    /// Begins a session: set-up, turns, set-down. It goes on by itself. One that is still played ends before it, and of several that wait for that
    /// only the last one is played.
    /// </summary>
    public void LaunchSession()
    {
        var (before, number) = (playing, ++launches);
        playing = Run(() => Session(before, number));
    }

    /// <summary>Asks the session to end after this turn.</summary>
    public void SetDownPlaySession() => CurrentState = State.SettingDown;

    /// <summary>Ends the session at once, wherever it is, and lets the rulers tidy up by themselves.</summary>
    public void ForceDownPlaySession()
    {
        StopRoutines();
        playing = Run(TidyUp);
    }

    /// <summary>Ends the session at once and waits for that, such as for a door through which the child leaves.</summary>
    public Task SetDown()
    {
        ForceDownPlaySession();
        return playing!.Completed();
    }

    protected override void OnStarted()
    {
        AudioTouch ??= Game.Content.Find<AudioEvent>("AudioBoardTouchEvent");
        if (SetUpAtStart) LaunchSession();
    }

    protected override void OnDestroyed() => ResumePlaySession();

    private async Task Session(Routine? before, int number)
    {
        if (before is { IsRunning: true })
        {
            SetDownPlaySession();
            await Until(() => !before.IsRunning);
        }
        if (number != launches) return;
        Enabled = true;
        await SetUp();
        await Play();
        await TidyUp();
    }

    private async Task SetUp()
    {
        Moves.Clear();
        CurrentState = State.SettingUp;
        ListenToTouches();
        rulers = [.. Board.Rulers];
        foreach (var ruler in rulers) await Take(ruler, ruler.SetUp);
    }

    private async Task Play()
    {
        if (CurrentState != State.SettingUp) return;
        CurrentState = State.Playing;
        while (CurrentState == State.Playing)
        {
            // This takes a frame even when a tap is there already, which a ruler may leave in the queue.
            await Until(() => Moves.Count > 0 || CurrentState != State.Playing);
            if (CurrentState != State.Playing) return;
            foreach (var ruler in rulers) await Take(ruler, ruler.Play);
        }
    }

    /// <summary>From then on taps count no more.</summary>
    private async Task TidyUp()
    {
        CurrentState = State.SettingDown;
        foreach (var ruler in rulers) await Take(ruler, ruler.SetDown);
        Enabled = false;
    }

    /// <summary>Runs a step of a ruler. Whatever goes wrong in it, the child can play on.</summary>
    private async Task Take(BoardRuler ruler, Func<BoardController, Task> step)
    {
        try
        {
            if (await Run(() => step(this)).Completed()) return;
            // When it was the whole session that was stopped, it ends here.
            await Frame();
            Game.Log.Error(
                $"{ruler} was stopped in its {step.Method.Name}, while {Switcher.CurrentPiece} played. The turn goes back to the child.");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, $"{ruler}.{step.Method.Name}, while {Switcher.CurrentPiece} played");
        }
        Moves.Clear();
        if (ruler.IsAlive) ruler.GiveTurnBack(this);
    }

    /// <summary>Hears taps on the board and on all boards inside it, each once.</summary>
    private void ListenToTouches()
    {
        foreach (var board in Board.SelfAndSubBoards)
        {
            board.CellTouched -= OnBoardCellTouch;
            board.CellTouched += OnBoardCellTouch;
        }
    }

    private void OnBoardCellTouch(BoardTouch touch)
    {
        if (!Enabled) return;
        if (!AllowComboMoves) Moves.Clear();
        Moves.Enqueue(touch.Point);
        audio?.PlayAtCamera(AudioTouch);
    }
}
