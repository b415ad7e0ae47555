using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>
/// Base class for a player of a match, human or computer. The match asks both in turn. If the match is stopped meanwhile, the move is
/// discarded.
/// </summary>
public abstract class PlayerController : Component
{
    /// <summary>The side in the chess engine's coding: <see cref="Piece.White"/> or <see cref="Piece.Black"/>.</summary>
    public int Colour { get; private set; }

    /// <summary>Called before the first move of each match.</summary>
    /// <param name="board">The board of the match. Read only: the match makes the moves.</param>
    /// <param name="colour">The side to play.</param>
    public virtual void Initialize(ChessEngine.Board board, int colour) => Colour = colour;

    /// <summary>Returns the next legal move. The board does not change meanwhile.</summary>
    public abstract Task<Move> Move(ChessEngine.Board board);

    /// <summary>Called when the match is stopped: discards a selection or search.</summary>
    public virtual void Reset()
    {
    }

    /// <summary>Completes when the player no longer makes trial moves on the board, after the match was stopped.</summary>
    public virtual Task StopSearch() => Task.CompletedTask;
}
