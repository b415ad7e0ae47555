namespace Pawnhollow.Content;

/// <summary>
/// The gate at the end of a chapter. It stays shut until the child has seen there what the chapter was about: that is celebrated once.
/// Then it springs open for good, and leads on as soon as there is a next chapter.
/// </summary>
public abstract class LastGate : Component, IWayOn
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private readonly WorldContext? world = null;
    [Inject(Optional = true)] private readonly PlayScreen? screen = null;
    [Self] private readonly BoardPiece piece = null!;

    /// <summary>Whether the child has come to the end of the way, which is celebrated once.</summary>
    [Stored("isReached")] public bool IsReached { get; private set; }

    public bool IsOpen => piece.Walkable;

    [Child] protected Animator Animator { get; private set; } = null!;

    /// <summary>The child's piece, while it stands beside the gate.</summary>
    protected BoardPiece? Visitor => players.Player.Alive()?.BoardPiece is { } visitor && IsBeside(visitor.Cell) ? visitor : null;

    /// <summary>To its doorstep for the first time, and later through it.</summary>
    bool IWayOn.LeadsOn(Cell cell) => IsOpen ? cell == piece.Cell : !IsReached && IsBeside(cell);

    /// <summary>Who has been here before finds it open.</summary>
    protected override void Started()
    {
        if (!IsReached || !HasNext) return;
        Animator.JumpTo("Open");
        OpeningFinished();
    }

    /// <summary>The chapter is at its end. From now on that is saved.</summary>
    protected void Celebrate()
    {
        if (IsReached) return;
        IsReached = true;
        Thing.Scene.Find<SaveAutoSystem>()?.SaveSoon();
        screen?.CelebrateEnd();
    }

    /// <summary>Its wings spring open.</summary>
    protected async Task Open()
    {
        if (!HasNext || IsOpen) return;
        await Animator.Play("open");
        Animator.JumpTo("Open");
    }

    /// <summary>Called by its movement when the way is free.</summary>
    public void OpeningFinished()
    {
        if (IsOpen) return;
        piece.Walkable = true;
        Thing.Add(new BoardWorldTransitioner());
    }

    private bool HasNext => world is { HasNext: true };

    private bool IsBeside(Cell cell)
    {
        var way = cell - piece.Cell;
        return Math.Max(Math.Abs(way.X), Math.Abs(way.Y)) == 1;
    }
}
