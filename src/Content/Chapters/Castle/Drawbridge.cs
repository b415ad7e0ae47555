namespace Pawnhollow.Content;

/// <summary>One cell of a bridge. It is down as long as enough bells of its board have rung.</summary>
public sealed class Drawbridge : Component, IBarrier
{
    [Parent] private readonly Board board = null!;
    [Self] private readonly BoardPiece piece = null!;
    [Child] private readonly Animator animator = null!;

    /// <summary>Number of bells that must have rung.</summary>
    public required int Bells { get; init; }

    public bool IsClosed => !piece.Walkable;

    /// <summary>Shakes the bells that have not rung yet, to show the player what is missing.</summary>
    public void Refuse()
    {
        Game.Sounds.PlayAt(GameObject.WorldPosition, "knock");
        foreach (var bell in board.GameObject.AllBelow<Bell>().Where(bell => !bell.HasRung)) _ = bell.Shake(0.4, 0.04f);
    }

    /// <param name="rung">Number of bells that have rung.</param>
    public void SetRungBells(int rung)
    {
        if (piece.Walkable == rung >= Bells) return;
        piece.Walkable = !piece.Walkable;
        StopRoutines();
        _ = Run(async () =>
        {
            await animator.Play(piece.Walkable ? "Open" : "Closed");
            Game.Sounds.PlayAt(GameObject.WorldPosition, "thud");
        });
    }

    protected override void OnStarted()
    {
        piece.Walkable = board.GameObject.AllBelow<Bell>().Count(bell => bell.HasRung) >= Bells;
        animator.JumpTo(piece.Walkable ? "Open" : "Closed");
    }
}
