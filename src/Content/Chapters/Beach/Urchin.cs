namespace Pawnhollow.Content;

/// <summary>
/// Stands in the way or hides in the sand, by turns, each time the child's piece sets off. A piece that steps on one that has just come out
/// is startled. After that each urchin wears a flower while it is out: it will hide when the king sets off, so he can go there.
/// </summary>
[Stored("Urchin")]
public sealed class Urchin : BoardPieceBehavior
{
    [Self] private readonly BoardPiece piece = null!;
    [Self] private readonly KnockbackTrap spines = null!;
    [Self] private readonly BoardObjectRenderer look = null!;
    [Child] private readonly Animator animator = null!;

    /// <summary>Whether it stands in the way, also the next time.</summary>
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
        Invite();
        return Task.FromResult<BoardMove?>(null);
    }

    protected override void OnCreated() => spines.Triggered += async walker =>
    {
        _ = animator.Play("Boo");
        foreach (var one in GameObject.Parent!.AllBelow<Urchin>())
        {
            one.piece.IsKnownToPlayer = true;
            one.Invite();
        }
        await Seconds(0.1);
        // A hidden one would give itself away.
        _ = Run(() => GameObject.Parent!.AllBelow<Urchin>().Where(one => one.spines.IsArmed).Select(one => one.animator).Giggle());
    };

    private void Invite() => look.ShowsMarkerOnTop = piece.IsKnownToPlayer && spines.IsArmed;
}
