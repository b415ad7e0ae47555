namespace Pawnhollow;

/// <summary>
/// A gate to another part of the world. Open by default, unless <see cref="StartsClosed"/> is set and another component opens it later.
/// Always closed if the part does not exist.
/// </summary>
public sealed class StoryGate : Component, IBarrier
{
    [Self] private readonly BoardPiece piece = null!;
    [Self] private readonly BoardWorldTransitioner transitioner = null!;
    [Child] private readonly Animator animator = null!;

    /// <summary>Whether it stays closed until another component opens it.</summary>
    public bool StartsClosed { get; init; }

    public bool IsOpen => piece.Walkable;

    public bool IsClosed => !IsOpen;

    /// <summary>Creates the animator with the states of a gate.</summary>
    public static Animator States() => new(
        new("Shut"),
        new("Open", "opened") { While = "isOpen" },
        new("Opening", "open"),
        new("Knock", "knock") { Then = "Shut" });

    public void Refuse() => _ = animator.Play("Knock");

    /// <summary>Opens the gate with an animation. The player can pass as soon as it is open.</summary>
    public async Task Open()
    {
        if (!IsOpen && transitioner.Scene is not null) await animator.Play("Opening");
        SetOpen();
    }

    /// <summary>Opens the gate without animation, for a player who has opened it before.</summary>
    public void SetOpen()
    {
        if (IsOpen || transitioner.Scene is null) return;
        piece.Walkable = true;
        animator.Set("isOpen", true);
        (GameObject.FindAbove<Board>()?.PlayBoard.Ruler as LeaderModeRules)?.RefreshMoveMarkers();
    }

    /// <summary>Called by the opening clip at its end, by name (see clips.json).</summary>
    public void OpeningFinished() => SetOpen();

    protected override void OnCreated()
    {
        piece.Walkable = false;
        if (!StartsClosed) SetOpen();
    }
}
