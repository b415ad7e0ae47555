namespace Pawnhollow.Rules;

/// <summary>The other side of a battle: how it plays, and when the battle is won.</summary>
public abstract class BattleSubRuler : Component
{
    /// <summary>The battle that it serves; set before the battle begins.</summary>
    public BattleRuler Battle { get; private set; } = null!;

    public void Init(BattleRuler battle) => Battle = battle;

    /// <summary>Whether the child has won.</summary>
    public virtual bool MatchIsOver(Board board) => false;

    /// <summary>How the king of this side stands as its turn begins; none when it has no king.</summary>
    public virtual Task<ChessPieceBattleState?> GetKingState(Board board) => Task.FromResult<ChessPieceBattleState?>(null);

    /// <summary>Takes the turn of this side. Returns its move, if it made one.</summary>
    public virtual Task<BoardMove?> TakeTurn(Board board) => Task.FromResult<BoardMove?>(null);
}
