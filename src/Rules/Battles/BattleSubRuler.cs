namespace Pawnhollow.Rules;

/// <summary>Plays the opponent of a battle and decides when the player has won.</summary>
public abstract class BattleSubRuler : Component
{
    /// <summary>The battle to which it belongs; set by <see cref="Init"/> before the battle begins.</summary>
    public BattleRuler Battle { get; private set; } = null!;

    public void Init(BattleRuler battle) => Battle = battle;

    /// <summary>Whether the player has won.</summary>
    public virtual bool MatchIsOver(Board board) => false;

    /// <summary>Returns the state of the opponent's king at the start of the opponent's turn; null if it has no king.</summary>
    public virtual Task<ChessPieceBattleState?> GetKingState(Board board) => Task.FromResult<ChessPieceBattleState?>(null);

    /// <summary>
    /// Plays the opponent's turn. Returns the move; null if there was none, or if nothing on its target cell has to react to it.
    /// </summary>
    public virtual Task<BoardMove?> TakeTurn(Board board) => Task.FromResult<BoardMove?>(null);
}
