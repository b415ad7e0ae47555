namespace Pawnhollow;

/// <summary>Visual properties of boards and pieces, kept out of the rules.</summary>
public static class BoardRenderingExtensions
{
    extension(Board board)
    {
        /// <summary>The renderer of the board; null if the board is not drawn.</summary>
        public BoardRenderer? Renderer => board.GameObject.Find<BoardRenderer>();
    }

    extension(BoardPiece piece)
    {
        /// <summary>Whether the piece is hidden by a scale of 0, such as the player's piece in the world during a battle.</summary>
        public bool HasVanished => piece.GameObject.Scale.LengthSquared() < 1e-10f;
    }
}
