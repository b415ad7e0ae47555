using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Runs play on a board: queues the player's taps and calls the rulers to set up, take their turns and set down. To change boards, call
/// <see cref="SetDownPlaySession"/> on the current one and <see cref="LaunchSession"/> on the next.
/// </summary>
public sealed class BoardController : Component
{
    [Inject(Optional = true)] private AudioSystem? audio = null;

    private BoardRuler[] rulers = [];
    private int launchCount;
    private IDisposable? pause;

    /// <summary>Runs the session that was launched last, or the clean-up after one that was forced to end.</summary>
    private Routine? sessionRoutine;

    /// <summary>The phase of a session.</summary>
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

    /// <summary>Whether <see cref="PausePlaySession"/> has paused the game.</summary>
    public bool Paused => pause is not null;

    /// <summary>Whether the first session starts by itself when the scene starts.</summary>
    public bool SetUpAtStart { get; set; }

    /// <summary>Whether all taps are queued. If false, only the newest one waits.</summary>
    public bool AllowComboMoves { get; set; }

    public AudioEvent? AudioTouch { get; set; }

    /// <summary>World positions of the taps that no ruler has handled yet.</summary>
    public Queue<Vector2> Moves { get; } = new();

    /// <summary>
    /// Starts a session in the background: set-up, turns, set-down. A running session ends first. If several sessions are waiting for that,
    /// only the last one is played.
    /// </summary>
    /// <remarks>
    /// Each step can be left out. A session without set-down leaves the board as it is, and one without set-up continues there.
    /// </remarks>
    public void LaunchSession(bool setUp = true, bool play = true, bool setDown = true)
    {
        var (previous, number) = (sessionRoutine, ++launchCount);
        sessionRoutine = Run(() => RunSession(previous, number, setUp, play, setDown));
    }

    /// <summary>Pauses the whole game. Taps are still queued.</summary>
    public void PausePlaySession() => pause ??= Game.Clock.Pause();

    public void ResumePlaySession()
    {
        pause?.Dispose();
        pause = null;
    }

    /// <summary>Asks the session to end after the current turn.</summary>
    public void SetDownPlaySession() => CurrentState = State.SettingDown;

    /// <summary>Ends the session at once, in any phase. The rulers clean up in the background.</summary>
    public void ForceDownPlaySession()
    {
        StopRoutines();
        sessionRoutine = Run(CleanUp);
    }

    /// <summary>Ends the session at once and waits for the clean-up, such as when the player leaves through a door.</summary>
    public Task SetDown()
    {
        ForceDownPlaySession();
        return sessionRoutine!.Completed();
    }

    protected override void OnStarted()
    {
        AudioTouch ??= Game.Content.Find<AudioEvent>("AudioBoardTouchEvent");
        if (SetUpAtStart) LaunchSession();
    }

    protected override void OnDestroyed() => ResumePlaySession();

    private async Task RunSession(Routine? previous, int number, bool setUp, bool play, bool setDown)
    {
        if (previous is { IsRunning: true })
        {
            SetDownPlaySession();
            await Until(() => !previous.IsRunning);
        }
        if (number != launchCount) return;
        Enabled = true;
        CurrentState = State.SettingUp;
        rulers = [.. Board.Rulers];
        if (setUp) await SetUp();
        if (play) await Play();
        if (setDown) await CleanUp();
    }

    private async Task SetUp()
    {
        Moves.Clear();
        SubscribeToTouches();
        foreach (var ruler in rulers) await RunStep(ruler, ruler.SetUp);
    }

    private async Task Play()
    {
        if (CurrentState != State.SettingUp) return;
        CurrentState = State.Playing;
        while (CurrentState == State.Playing)
        {
            // Until waits at least one frame. That prevents an endless loop if a ruler leaves a tap in the queue.
            await Until(() => Moves.Count > 0 || CurrentState != State.Playing);
            if (CurrentState != State.Playing) return;
            foreach (var ruler in rulers) await RunStep(ruler, ruler.Play);
        }
    }

    /// <summary>Lets the rulers clean up, then ignores taps until the next session.</summary>
    private async Task CleanUp()
    {
        CurrentState = State.SettingDown;
        foreach (var ruler in rulers) await RunStep(ruler, ruler.SetDown);
        Enabled = false;
    }

    /// <summary>Runs a step of a ruler. If it fails or is stopped, the player gets the turn back, unless the session is ending.</summary>
    private async Task RunStep(BoardRuler ruler, Func<BoardController, Task> step)
    {
        try
        {
            if (await Run(() => step(this)).Completed()) return;
            // Throws if the whole session was stopped. Only a step that was stopped alone is an error.
            await Frame();
            Game.Log.Error(
                $"{ruler}.{step.Method.Name} was stopped while {Switcher.CurrentPiece} was playing. Play continues.");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(
                exception, $"{ruler}.{step.Method.Name} failed while {Switcher.CurrentPiece} was playing, play continues");
        }
        Moves.Clear();
        if (ruler.IsAlive) ruler.RestorePlayerTurn(this);
    }

    /// <summary>
    /// Subscribes to the touches on this board and all nested ones. Unsubscribes first, so that each touch arrives only once.
    /// </summary>
    private void SubscribeToTouches()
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
