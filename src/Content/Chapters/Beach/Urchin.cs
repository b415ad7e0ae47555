namespace Pawnhollow.Content;

/// <summary>
/// Blocks the path or hides in the sand, by turns, each time the player's piece moves. After one has startled a piece, all that are out
/// have a move marker: they will hide when the player moves, so the piece can go there.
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

    protected override void OnCreated() => spines.Triggered += async walker =>
    {
        _ = animator.Play("Boo");
        foreach (var one in GameObject.Parent!.AllBelow<Urchin>())
        {
            one.piece.IsKnownToPlayer = true;
            one.UpdateMarker();
        }
        await Seconds(0.1);
        // Only visible urchins giggle, because a hidden one would give itself away.
        _ = Run(() => GameObject.Parent!.AllBelow<Urchin>().Where(one => one.spines.IsArmed).Select(one => one.animator).Giggle());
    };

    private void UpdateMarker() => renderer.ShowsMarkerOnTop = piece.IsKnownToPlayer && spines.IsArmed;
}
