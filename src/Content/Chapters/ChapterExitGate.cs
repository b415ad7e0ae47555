namespace Pawnhollow.Content;

/// <summary>
/// The gate at the end of a chapter. It stays closed until the player has seen the last event of the chapter there, which is celebrated
/// once; then it leads to the next chapter, if there is one.
/// </summary>
public abstract class ChapterExitGate : Component, IObjective
{
    /// <summary>
    /// Seconds from the end of the chapter until the gate opens, so that nobody goes through before the celebration. The game is paused during
    /// the celebration, which is therefore not counted.
    /// </summary>
    protected const double OpeningDelay = 2;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece piece = null!;
    [Self] private readonly StoryGate gate = null!;

    /// <summary>Whether the player has reached the end of the chapter, which is celebrated only once.</summary>
    [Stored("isReached")] public bool IsReached { get; private set; }

    public bool IsOpen => gate.IsOpen;

    [Child] protected Animator Animator { get; private set; } = null!;

    /// <summary>The player's piece while it is beside the gate, otherwise null.</summary>
    protected BoardPiece? Visitor => players.Player?.BoardPiece is { } visitor && IsBeside(visitor.Cell) ? visitor : null;

    /// <summary>Makes the cells beside the gate a goal until it opens. Then the gate itself is the goal.</summary>
    bool IObjective.IsObjective(Cell cell) => !IsOpen && IsBeside(cell);

    /// <summary>Opens the gate at once if the player has been here before.</summary>
    protected override void OnStarted()
    {
        if (IsReached) gate.SetOpen();
    }

    /// <summary>Celebrates the end of the chapter. That happens only once, so it is saved before the celebration begins.</summary>
    protected void Celebrate()
    {
        if (IsReached) return;
        IsReached = true;
        GameObject.Scene.Find<SaveAutoSystem>()?.SaveSoon();
        GameObject.Scene.Find<CrownCelebration>()?.CelebrateEnd();
    }

    protected Task Open() => gate.Open();

    private bool IsBeside(Cell cell) => (cell - piece.Cell).Steps == 1;
}
