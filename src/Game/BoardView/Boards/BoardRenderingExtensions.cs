namespace Pawnhollow;

/// <summary>What one can ask a board about its looks, of which its rules know nothing.</summary>
public static class BoardRenderingExtensions
{
    extension(Board board)
    {
        /// <summary>Draws the board; none when it is not to be seen.</summary>
        public BoardRenderer? Renderer => board.GameObject.Find<BoardRenderer>();
    }

    extension(BoardPiece piece)
    {
        /// <summary>Whether it has shrunk to nothing, such as the child's own piece while it fights elsewhere.</summary>
        public bool HasVanished => piece.GameObject.Scale.LengthSquared() < 1e-10f;
    }
}
