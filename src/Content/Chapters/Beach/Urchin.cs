namespace Pawnhollow.Content;

/// <summary>
/// Blocks the path or hides in the sand, by turns, each time the player's piece moves. Those that are out have a move marker: they will
/// hide when the player moves, so the piece can go there.
/// </summary>
[Stored("Urchin")]
public sealed class Urchin : BoardPieceBehavior
{
    [Self] private readonly BoardPiece piece = null!;
    [Self] private readonly KnockbackTrap spines = null!;
    [Self] private readonly BoardObjectRenderer renderer = null!;
    [Child] private readonly Animator animator = null!;

    /// <summary>Whether it blocks the path. Saved for the next session.</summary>
    [Stored("isOut")]
    private bool IsOut
    {
        get => spines.IsArmed;
        set
        {
            spines.IsArmed = value;
            UpdateMarker();
            animator.JumpTo(value ? "Idle" : "Hidden");
        }
    }

    public override Task<BoardMove?> Behave(BoardPiece self, Board board)
    {
        spines.IsArmed = !spines.IsArmed;
        _ = animator.Play(spines.IsArmed ? "Rise" : "Bow");
        UpdateMarker();
        return Task.FromResult<BoardMove?>(null);
    }

    protected override void OnCreated()
    {
        // Otherwise the first move marker would be on a hidden urchin, and the hint hand would point elsewhere.
        piece.IsKnownToPlayer = true;
        UpdateMarker();
        spines.Triggered += async walker =>
        {
            _ = animator.Play("Boo");
            await Seconds(0.1);
            // Only visible urchins giggle, because a hidden one would give itself away.
            _ = Run(() => GameObject.Parent!.AllBelow<Urchin>().Where(one => one.spines.IsArmed).Select(one => one.animator).Giggle());
        };
    }

    private void UpdateMarker() => renderer.ShowsMarkerOnTop = spines.IsArmed;
}
