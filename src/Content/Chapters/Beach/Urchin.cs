namespace Pawnhollow.Content;

/// <summary>Stands in the way or hides in the sand, in turns, as somebody sets off. Whoever steps on one that stands is startled.</summary>
public sealed class Urchin : BoardPieceBehavior
{
    [Self] private readonly SpringBack spines = null!;
    [Child] private readonly Animator animator = null!;

    public override Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        spines.IsTight = !spines.IsTight;
        _ = animator.Play(spines.IsTight ? "Rise" : "Bow");
        return Task.FromResult<BoardMove?>(null);
    }

    protected override void Created() => spines.Struck += async piece =>
    {
        _ = animator.Play("Boo");
        await Seconds(0.1);
        _ = Run(LaughTogether);
    };

    /// <summary>Those who stand; a hidden one would give itself away.</summary>
    private async Task LaughTogether()
    {
        await Seconds(0.35);
        foreach (var other in Thing.Parent!.AllBelow<Urchin>().Where(other => other.spines.IsTight).ToArray())
        {
            _ = other.animator.Play("Giggle");
            await Seconds(0.06);
        }
    }
}
