using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Plays on a board: queues the child's taps and lets the rulers below "Rulers" set up, take their turns and set down.
/// Boards hand play to each other by <see cref="SetDownPlaySession"/> here and <see cref="LaunchSession"/> there.
/// </summary>
public sealed class BoardController : Component
{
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

    public bool Paused { get; private set; }

    /// <summary>The points of the world that the child tapped and no ruler has taken yet.</summary>
    public Queue<Vector2> Moves { get; } = new();

    public void PausePlaySession()
    {
        Game.Clock.Scale = 0;
        Paused = true;
    }

    public void ResumePlaySession()
    {
        Game.Clock.Scale = 1;
        Paused = false;
    }

    /// <summary>Begins a session: set-up, turns, set-down.</summary>
    public void LaunchSession()
    {
    }

    /// <summary>Asks the session to end after this turn.</summary>
    public void SetDownPlaySession() => CurrentState = State.SettingDown;

    /// <summary>Ends the session at once, wherever it is, and sets it down.</summary>
    public void ForceDownPlaySession()
    {
    }

    /// <summary>Stops all play here and lets the rulers tidy up, for a board that the child leaves by a door.</summary>
    public Task SetDownRulers() => Task.CompletedTask;
}
