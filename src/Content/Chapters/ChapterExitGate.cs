namespace Pawnhollow.Content;

/// <summary>
/// The gate at the end of a chapter. It stays shut until the child has seen there what the chapter was about: that is celebrated once.
/// Then it springs open for good, and leads on as soon as there is a next chapter.
/// </summary>
public abstract class ChapterExitGate : Component, IObjective
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private readonly GameHud? hud = null;
    [Self] private readonly BoardPiece piece = null!;
    [Self] private readonly StoryGate gate = null!;

    /// <summary>Whether the child has come to the end of the way, which is celebrated once.</summary>
    [Stored("isReached")] public bool IsReached { get; private set; }

    public bool IsOpen => gate.IsOpen;

    [Child] protected Animator Animator { get; private set; } = null!;

    /// <summary>The child's piece, while it stands beside the gate.</summary>
    protected BoardPiece? Visitor => players.Player.IfAlive()?.BoardPiece is { } visitor && IsBeside(visitor.Cell) ? visitor : null;

    /// <summary>Whether the way leads to this cell: it does to those beside the gate, until the child has been there.</summary>
    bool IObjective.IsObjective(Cell cell) => !IsReached && IsBeside(cell);

    /// <summary>Who has been here before finds it open.</summary>
    protected override void OnStarted()
    {
        if (IsReached) gate.BeOpen();
    }

    /// <summary>The chapter is at its end. That comes once, so it is saved before anybody sees it.</summary>
    protected void Celebrate()
    {
        if (IsReached) return;
        IsReached = true;
        GameObject.Scene.Find<SaveAutoSystem>()?.SaveSoon();
        hud?.CelebrateEnd();
    }

    /// <summary>Its wings spring open.</summary>
    protected Task Open() => gate.Open();

    private bool IsBeside(Cell cell) => (cell - piece.Cell).Steps == 1;
}
