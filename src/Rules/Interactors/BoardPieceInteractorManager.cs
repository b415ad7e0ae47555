using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Moves a piece over a board and lets everything on its path react: what it leaves, what it passes, what senses it, and what it stops on.
/// Each interactor is entered and left only once in a walk. The walk ends after the reactions on its last cell.
/// </summary>
public sealed class BoardPieceInteractorManager(Board board)
{
    private Walk? lastWalk;

    /// <summary>The interactors on the target cell of the last walk, and those over which the piece passed.</summary>
    public IReadOnlyCollection<BoardPieceInteractor> Met => lastWalk?.Met ?? [];

    /// <summary>Moves the piece and waits for the reactions. Returns the captured piece; null if there is none.</summary>
    public async Task<BoardPiece?> WalkPiece(BoardPiece piece, Cell from, Cell to)
    {
        var others = board.GetPieces();
        if (board.Controller?.Switcher.CurrentPiece is { } playerPiece) others.Remove(playerPiece);
        var walk = lastWalk = new Walk(piece, board, others, from);
        await walk.Exit(from, passing: false);
        var path = CellsBetween(from, to);
        var move = ChessUtils.MovePieces(piece, board, from, to);
        while (!move.IsCompleted)
        {
            // The piece does not wait for reactions while it passes.
            while (path.Count > 1 && HasReached(piece, path.Peek(), from, to)) walk.Pass(path.Dequeue());
            await Frame();
        }
        var captured = await move;
        while (path.Count > 0) await walk.PassAndWait(path.Dequeue());
        await walk.Enter(to, passing: false);
        return captured;
    }

    /// <summary>
    /// Lets all interactors react whose sensor area contains the piece. Call this when it has appeared on its cell without a walk.
    /// </summary>
    public Task SensePiece(BoardPiece piece) => new Walk(piece, board, board.GetPieces(), piece.Cell).Sense();

    /// <summary>Notifies the interactors of the last walk that the piece is back where the walk began.</summary>
    public Task GoBack() => lastWalk?.GoBack() ?? Task.CompletedTask;

    /// <summary>Returns the cells that a straight walk in steps of one cell passes, without the first but with the last one.</summary>
    public static Queue<Cell> CellsBetween(Cell from, Cell to)
    {
        var offset = ToVector(to - from);
        var length = offset.Length();
        var cells = new List<Cell>();
        for (var step = 1; step < length; step++)
        {
            var position = offset / length * step;
            cells.Add(from + new Cell((int)MathF.Round(position.X), (int)MathF.Round(position.Y)));
        }
        return new Queue<Cell>(cells.Append(to).Distinct().Where(cell => cell != from));
    }

    /// <summary>Whether the piece has reached the centre of a cell on its path, or passed it.</summary>
    private static bool HasReached(BoardPiece piece, Cell cell, Cell from, Cell to)
    {
        var walked = (piece.GameObject.WorldPosition - from.Centre) / new Vector2(1, Units.CellDepth);
        return Vector2.Dot(walked - ToVector(cell - from), ToVector(to - from)) >= -0.001f;
    }

    private static Vector2 ToVector(Cell cell) => new(cell.X, cell.Y);

    /// <summary>One walk of a piece, with the pieces that may react to it.</summary>
    private sealed class Walk(BoardPiece piece, Board board, List<BoardPiece> others, Cell start)
    {
        private readonly Cell startCell = start;
        private Cell current = start;

        private readonly HashSet<BoardPieceInteractor> entered = [];
        private readonly HashSet<BoardPieceInteractor> exited = [];
        private readonly Dictionary<BoardPieceInteractor, bool> sensing = [];

        public IReadOnlyCollection<BoardPieceInteractor> Met => entered;

        /// <summary>Advances to the next cell. The piece keeps moving while the others react.</summary>
        public void Pass(Cell to)
        {
            var from = current;
            current = to;
            _ = piece.Run(() => ExitSensor(from, to));
            _ = piece.Run(() => Exit(from, passing: true));
            _ = piece.Run(() => EnterSensor(from, to));
            _ = piece.Run(() => Enter(to, passing: true));
        }

        /// <summary>Advances to the next cell and waits for the reactions.</summary>
        public async Task PassAndWait(Cell to)
        {
            var from = current;
            current = to;
            await ExitSensor(from, to);
            await Exit(from, passing: true);
            await EnterSensor(from, to);
            await Enter(to, passing: true);
        }

        public Task Sense() => React(interactor => interactor.IsInSensors(current), interactor => interactor.OnEnterSensor(piece, board));

        /// <summary>
        /// Raises the exit and sensor events for the way back to the start cell. That cell gets no enter event, because the move does not
        /// count.
        /// </summary>
        public async Task GoBack()
        {
            var from = current;
            current = startCell;
            await Exit(from, passing: false);
            await ExitSensor(from, startCell);
            await EnterSensor(from, startCell);
        }

        /// <param name="passing">If true, only pieces react over which others can pass; otherwise all pieces on the cell.</param>
        public Task Enter(Cell cell, bool passing) => React(
            interactor => IsOnCell(interactor, cell, passing) && entered.Add(interactor),
            interactor => interactor.OnEnter(piece, board));

        public Task Exit(Cell cell, bool passing) => React(
            interactor => IsOnCell(interactor, cell, passing) && exited.Add(interactor),
            interactor => interactor.OnExit(piece, board));

        private Task EnterSensor(Cell from, Cell to) => React(
            interactor => !interactor.IsInSensors(from) && interactor.IsInSensors(to) && UpdateSensing(interactor, true),
            interactor => interactor.OnEnterSensor(piece, board));

        private Task ExitSensor(Cell from, Cell to) => React(
            interactor => interactor.IsInSensors(from) && !interactor.IsInSensors(to) && UpdateSensing(interactor, false),
            interactor => interactor.OnExitSensor(piece, board));

        private static bool IsOnCell(BoardPieceInteractor interactor, Cell cell, bool passing) =>
            interactor.BoardPiece is { } owner && owner.Cell == cell && (owner.Traversable || !passing);

        /// <summary>Stores whether it senses the piece. Returns false if that is not new: enter and exit events must alternate.</summary>
        private bool UpdateSensing(BoardPieceInteractor interactor, bool isSensed)
        {
            if (sensing.TryGetValue(interactor, out var wasSensed) && wasSensed == isSensed) return false;
            sensing[interactor] = isSensed;
            return true;
        }

        private async Task React(Func<BoardPieceInteractor, bool> shouldReact, Func<BoardPieceInteractor, Task> reaction)
        {
            foreach (var other in others)
            {
                if (!other.IsAlive || !other.Interactable) continue;
                foreach (var interactor in other.Interactors.ToArray())
                {
                    if (shouldReact(interactor)) await interactor.React(piece, reaction);
                }
            }
        }
    }
}
