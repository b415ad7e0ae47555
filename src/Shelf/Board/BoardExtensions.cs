using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>Queries and operations on boards that the rules don't need.</summary>
public static class BoardExtensions
{
    extension(Board board)
    {
        /// <summary>
        /// The parent of a composite board, null if it has none; any other board itself. <see cref="Board.PlayBoard"/> goes on until a board is
        /// not composite.
        /// </summary>
        public Board? Self => board.Composite ? board.Parent : board;

        /// <summary>Whether another board is a composite part of this one, directly or through other composite boards.</summary>
        public bool IsSubBoardComposite(Board other) =>
            board.SubBoards.Any(inner => inner.Composite && (inner == other || inner.IsSubBoardComposite(other)));

        /// <summary>Removes the inner boards that have been destroyed.</summary>
        public void CleanSubBoards()
        {
            foreach (var gone in board.SubBoards.Where(inner => !inner.IsAlive).ToArray()) board.RemoveBoard(gone);
        }

        /// <summary>
        /// Sets the opacity of the board and its composite parts, and optionally of all other inner boards such as houses.
        /// </summary>
        /// <param name="alpha">From 0 (invisible) to 1.</param>
        /// <param name="includeSubBoards">Also changes inner boards that are entered separately.</param>
        /// <param name="except">Boards that stay unchanged, with everything in them.</param>
        public void SetAlpha(float alpha, bool includeSubBoards = false, params Board[] except)
        {
            if (board.Renderer is { } renderer) renderer.Alpha = alpha;
            foreach (var inner in board.SubBoards.Where(inner => (includeSubBoards || inner.Composite) && !except.Contains(inner)))
                inner.SetAlpha(alpha, includeSubBoards, except);
        }

        /// <summary>The cells of the board, column by column.</summary>
        /// <param name="includeSubBoards">Also returns cells of boards that are entered separately, as far as they lie within the bounds
        /// of this board.</param>
        /// <param name="within">Only cells whose centre lies in this area.</param>
        public IEnumerable<Cell> GetCells(bool includeSubBoards = false, Area? within = null) =>
            (within ?? AroundAll(board)).CellsIn().Where(cell => board.ContainsCell(cell, includeSubBoards));

        /// <summary>The lower left corners of the cells that <c>GetCells</c> returns.</summary>
        public IEnumerable<Vector2> GetCellPositions(bool includeSubBoards = false, Area? within = null) =>
            board.GetCells(includeSubBoards, within).Select(cell => cell.Corner);

        /// <summary>The centres of the cells that <c>GetCells</c> returns.</summary>
        public IEnumerable<Vector2> GetCellCenteredPositions(bool includeSubBoards = false, Area? within = null) =>
            board.GetCells(includeSubBoards, within).Select(cell => cell.Centre);

        /// <summary>Takes a snapshot of the pieces directly on this board.</summary>
        public BoardData Obtain() => new([.. board.Pieces]);

        /// <summary>
        /// Restores a snapshot, in its order, without the pieces that have been destroyed. Does nothing if the pieces are the same.
        /// </summary>
        public void Load(BoardData data)
        {
            if (board.Pieces.SequenceEqual(data.Pieces)) return;
            foreach (var piece in board.Pieces.ToArray()) board.RemovePiece(piece);
            foreach (var piece in data.Pieces.Where(piece => piece.IsAlive)) board.AddPiece(piece);
        }

        /// <summary>Returns the active king of a team on this board or on any inner one; null if there is none.</summary>
        public BoardPiece? GetKing(string team) => board.GetPieces(includeSubBoards: true)
            .Find(piece => piece.Team == team && piece.PieceName.Equals("k", StringComparison.OrdinalIgnoreCase));

        /// <summary>Returns the enemies that could capture a piece after a move. They must be of its type.</summary>
        /// <param name="mover">The piece that would move, with a capture on its target cell.</param>
        /// <param name="to">The target cell.</param>
        /// <param name="watched">The piece that could be captured, such as the king of the moving piece. Null for the moving piece itself.</param>
        public List<BoardPiece> FindAttackersAfter(BoardPiece mover, Cell to, BoardPiece? watched = null)
        {
            var copy = new BoardSimulator(board);
            if (copy.Find(mover) is not { } moving || copy.Find(watched ?? mover) is not { } target) return [];
            using (copy.Try(moving, to)) return [.. PieceAnalysis.PieceIsUnderAttack(target, copy).Select(attacker => attacker.Source!)];
        }

        /// <summary>The possible moves of each chess piece of a team. Pieces without a move are left out.</summary>
        /// <param name="team">Name of the team.</param>
        /// <param name="depth">0 also checks whether a piece would be safe on the cell, if its rules require that.</param>
        public Dictionary<BoardPiece, List<Cell>> GetOperationalPieces(string team, int depth = 0) =>
            Operational(board.GetPieces(type: BoardPieceType.Chess).Where(piece => piece.Team == team), piece => piece.ComputeMoves(board, depth));
    }

    extension(BoardSimulator board)
    {
        /// <summary>The possible moves of each chess piece of a team on a simulated board.</summary>
        /// <param name="team">Name of the team.</param>
        /// <param name="depth">0 also checks whether a piece would be safe on the cell, if its rules require that.</param>
        public Dictionary<BoardPieceSimulator, List<Cell>> GetOperationalPieces(string team, int depth = 0) =>
            Operational(board.Pieces.Where(piece => piece.Type == BoardPieceType.Chess && piece.Team == team).ToArray(),
                piece => piece.ComputeMoves(board, depth));
    }

    extension(BoardController controller)
    {
        /// <summary>The controllers of the boards directly inside this one.</summary>
        /// <param name="includeNonComposite">Also those of boards that are entered separately.</param>
        public IEnumerable<BoardController> SubControllers(bool includeNonComposite) => controller.Board.SubBoards
            .Where(board => includeNonComposite || board.Composite).Select(board => board.Controller).OfType<BoardController>();
    }

    extension(BoardPieceSimulator piece)
    {
        /// <summary>Returns the cells that the simulated piece threatens by the <see cref="BoardPiece.AttackProviders"/> of the original.</summary>
        public List<Cell> ComputeAttacks(BoardSimulator board, int depth = 0) =>
            ChessUtils.Cells(piece, board, piece.Source?.AttackProviders ?? [], depth);
    }

    extension(BoardPiece piece)
    {
        /// <summary>Adds a move provider whose cells the piece attacks.</summary>
        public void AddAttackProvider(BoardPieceMoveProvider provider) => piece.AttackProviders = [.. piece.AttackProviders, provider];
    }

    private static Dictionary<T, List<Cell>> Operational<T>(IEnumerable<T> pieces, Func<T, List<Cell>> computeMoves) where T : notnull =>
        pieces.Select(piece => (Piece: piece, Moves: computeMoves(piece))).Where(one => one.Moves.Count > 0)
            .ToDictionary(one => one.Piece, one => one.Moves);

    private static Area AroundAll(Board board)
    {
        var bounds = board.Cells.Count == 0 ? SKRect.Empty : Area.Cells(board.Cells).Bounds;
        return Area.Box(bounds.Width, bounds.Height, new Vector2(bounds.MidX, bounds.MidY));
    }
}
