namespace Pawnhollow;

/// <summary>
/// The wings of a gate to another part of the world. They are open, unless another component of the same object opens them when it is time, and
/// they stay shut as long as there is nothing behind them.
/// </summary>
public sealed class StoryGate : Component, IBarrier
{
    [Self] private readonly BoardPiece piece = null!;
    [Self] private readonly BoardWorldTransitioner way = null!;
    [Child] private readonly Animator animator = null!;

    /// <summary>Whether it is shut until another component opens it.</summary>
    public bool IsShutAtFirst { get; init; }

    public bool IsOpen => piece.Walkable;

    public bool IsClosed => !IsOpen;

    /// <summary>How a gate moves.</summary>
    public static Animator States() => new(
        new("Shut"),
        new("Open", "opened") { While = "isOpen" },
        new("Opening", "open"),
        new("Knock", "knock") { Then = "Shut" });

    public void Refuse() => _ = animator.Play("Knock");

    /// <summary>Opens it before the eyes of the child, who can go through at once.</summary>
    public async Task Open()
    {
        if (!IsOpen && way.Scene is not null) await animator.Play("Opening");
        BeOpen();
    }

    /// <summary>It stands open, since the child has been here before.</summary>
    public void BeOpen()
    {
        if (IsOpen || way.Scene is null) return;
        piece.Walkable = true;
        animator.Set("isOpen", true);
        (GameObject.FindAbove<Board>()?.PlayBoard.Ruler as LeaderModeRules)?.RefreshMoveMarkers();
    }

    /// <summary>Called by its movement when the way is free.</summary>
    public void OpeningFinished() => BeOpen();

    protected override void OnCreated()
    {
        piece.Walkable = false;
        if (!IsShutAtFirst) BeOpen();
    }
}
