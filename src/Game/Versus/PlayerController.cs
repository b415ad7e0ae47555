using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>
/// Makes the moves of one side of a match: a child at the screen, or a rival who thinks. A match asks the two by turns. It may stop while it
/// waits, and then the move is not wanted any more.
/// </summary>
public abstract class PlayerController : Component
{
    /// <summary>The side it plays, as the pieces of the chess engine are counted: <see cref="Piece.White"/> or <see cref="Piece.Black"/>.</summary>
    public int Colour { get; private set; }

    /// <summary>Before the first move of each match.</summary>
    /// <param name="board">The board of the match. Who plays only looks at it: the match makes the moves.</param>
    /// <param name="colour">The side to play.</param>
    public virtual void Initialize(ChessEngine.Board board, int colour) => Colour = colour;

    /// <summary>The next move, one of the legal ones. The board is not changed meanwhile.</summary>
    public abstract Task<Move> Move(ChessEngine.Board board);

    /// <summary>Forgets what it was about to do, since the match was stopped.</summary>
    public virtual void Reset()
    {
    }

    /// <summary>Ends when it tries out no more moves on the board, after the match was stopped.</summary>
    public virtual Task StopThinking() => Task.CompletedTask;
}
