using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>What one can ask of a board, and do with it, beside what the rules of play need.</summary>
public static class BoardExtensions
{
    extension(Board board)
    {
        /// <summary>Whether another board is part of this one for play, or part of one that is.</summary>
        public bool IsSubBoardComposite(Board other) =>
            board.SubBoards.Any(inner => inner.Composite && (inner == other || inner.IsSubBoardComposite(other)));

        /// <summary>Forgets those inside it that are there no more.</summary>
        public void CleanSubBoards()
        {
            foreach (var gone in board.SubBoards.Where(inner => !inner.IsAlive).ToArray()) board.RemoveBoard(gone);
        }

        /// <summary>Lets one see through the board and its parts, and through all boards inside it when asked, also through houses.</summary>
        /// <param name="alpha">From 0, unseen, to 1.</param>
        /// <param name="includeSubBoards">Also those that are entered.</param>
        /// <param name="except">These stay as they are, with all that is in them.</param>
        public void SetAlpha(float alpha, bool includeSubBoards = false, params Board[] except)
        {
            if (board.Renderer is { } renderer) renderer.Alpha = alpha;
            foreach (var inner in board.SubBoards.Where(inner => (includeSubBoards || inner.Composite) && !except.Contains(inner)))
                inner.SetAlpha(alpha, includeSubBoards, except);
        }

        /// <summary>The squares of the board, column by column.</summary>
        /// <param name="includeSubBoards">Also those of boards that are entered, as far as they lie among its own.</param>
        /// <param name="within">Only those whose middle lies there.</param>
        public IEnumerable<Cell> GetCells(bool includeSubBoards = false, Area? within = null) =>
            (within ?? AroundAll(board)).CellsIn().Where(cell => board.ContainsCell(cell, includeSubBoards));

        /// <summary>The lower left corners of the same squares.</summary>
        public IEnumerable<Vector2> GetCellPositions(bool includeSubBoards = false, Area? within = null) =>
            board.GetCells(includeSubBoards, within).Select(cell => cell.Corner);

        /// <summary>Their middles.</summary>
        public IEnumerable<Vector2> GetCellCenteredPositions(bool includeSubBoards = false, Area? within = null) =>
            board.GetCells(includeSubBoards, within).Select(cell => cell.Centre);

        /// <summary>Those who stand directly on it.</summary>
        public BoardData Obtain() => new([.. board.Pieces]);

        /// <summary>Lets the same ones stand on it again, in their order. Where nobody has come or gone, nothing happens.</summary>
        public void Load(BoardData data)
        {
            if (board.Pieces.SequenceEqual(data.Pieces)) return;
            foreach (var piece in board.Pieces.ToArray()) board.RemovePiece(piece);
            foreach (var piece in data.Pieces) board.AddPiece(piece);
        }

        /// <summary>What each chess piece of a team could do, if it can move at all.</summary>
        /// <param name="team">Those with this name.</param>
        /// <param name="depth">0 also asks whether a piece would be safe there, where its rules mind that.</param>
        public Dictionary<BoardPiece, List<Cell>> GetOperationalPieces(string team, int depth = 0) =>
            Operational(board.GetPieces(type: BoardPieceType.Chess).Where(piece => piece.Team == team), piece => piece.ComputeMoves(board, depth));
    }

    extension(BoardSimulator board)
    {
        /// <summary>The same on a copy on which moves are tried out.</summary>
        /// <param name="team">Those with this name.</param>
        /// <param name="depth">0 also asks whether a piece would be safe there, where its rules mind that.</param>
        public Dictionary<BoardPieceSimulator, List<Cell>> GetOperationalPieces(string team, int depth = 0) =>
            Operational(board.Pieces.Where(piece => piece.Type == BoardPieceType.Chess && piece.Team == team).ToArray(), piece => piece.ComputeMoves(board, depth));
    }

    extension(BoardController controller)
    {
        /// <summary>Who lets one play on the boards right inside this one.</summary>
        /// <param name="includeNonComposite">Also on those that are entered.</param>
        public IEnumerable<BoardController> SubControllers(bool includeNonComposite) => controller.Board.SubBoards
            .Where(board => includeNonComposite || board.Composite).Select(board => board.Controller).OfType<BoardController>();
    }

    extension(BoardPiece piece)
    {
        /// <summary>It threatens more than before.</summary>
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
