using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Walks a piece over a board and lets everything on its way react: what it leaves, what it passes over, what senses it,
/// and what it steps on. Each hears of a walk once. What happens on the last cell is waited for.
/// </summary>
public sealed class BoardPieceInteractorManager(Board board)
{
    private Walk? last;

    /// <summary>Those to whose cells the last walk has led, or over which it has passed.</summary>
    public IReadOnlyCollection<BoardPieceInteractor> Met => last?.Met ?? [];

    /// <summary>Walks the piece there and waits for the reactions. Returns who was taken.</summary>
    public async Task<BoardPiece?> WalkPiece(BoardPiece piece, Cell from, Cell to)
    {
        var others = board.GetPieces();
        if (board.Controller?.Switcher.CurrentPiece is { } leader) others.Remove(leader);
        var walk = last = new Walk(piece, board, others, from);
        await walk.Exit(from, passing: false);
        var way = CellsBetween(from, to);
        var move = ChessUtils.MovePieces(piece, board, from, to);
        while (!move.IsCompleted)
        {
            // Passing over something holds no piece up.
            while (way.Count > 1 && HasReached(piece, way.Peek(), from, to)) walk.Pass(way.Dequeue());
            await Frame();
        }
        var prey = await move;
        while (way.Count > 0) await walk.Cross(way.Dequeue());
        await walk.Enter(to, passing: false);
        return prey;
    }

    /// <summary>The piece stands again where its last walk began. Those to whom it had come notice that it is gone.</summary>
    public Task GoBack() => last?.GoBack() ?? Task.CompletedTask;

    /// <summary>The cells after the first that a straight walk in steps of one cell meets, with the last one at the end.</summary>
    public static Queue<Cell> CellsBetween(Cell from, Cell to)
    {
        var way = ToVector(to - from);
        var length = way.Length();
        var cells = new List<Cell>();
        for (var step = 1; step < length; step++)
        {
            var place = way / length * step;
            cells.Add(from + new Cell((int)MathF.Round(place.X), (int)MathF.Round(place.Y)));
        }
        return new Queue<Cell>(cells.Append(to).Distinct().Where(cell => cell != from));
    }

    /// <summary>Whether the piece has come level with the middle of a cell on its way.</summary>
    private static bool HasReached(BoardPiece piece, Cell cell, Cell from, Cell to)
    {
        var walked = (piece.GameObject.WorldPosition - from.Centre) / new Vector2(1, Units.CellDepth);
        return Vector2.Dot(walked - ToVector(cell - from), ToVector(to - from)) >= -0.001f;
    }

    private static Vector2 ToVector(Cell cell) => new(cell.X, cell.Y);

    /// <summary>One walk, with those who may react to it.</summary>
    private sealed class Walk(BoardPiece piece, Board board, List<BoardPiece> others, Cell start)
    {
        private readonly Cell home = start;
        private Cell current = start;

        private readonly HashSet<BoardPieceInteractor> entered = [];
        private readonly HashSet<BoardPieceInteractor> exited = [];
        private readonly Dictionary<BoardPieceInteractor, bool> sensing = [];

        public IReadOnlyCollection<BoardPieceInteractor> Met => entered;

        /// <summary>Goes on to the next cell and lets everybody react while the piece walks.</summary>
        public void Pass(Cell to)
        {
            var from = current;
            current = to;
            _ = piece.Run(() => ExitSensor(from, to));
            _ = piece.Run(() => Exit(from, passing: true));
            _ = piece.Run(() => EnterSensor(from, to));
            _ = piece.Run(() => Enter(to, passing: true));
        }

        /// <summary>Goes on to the next cell and waits for everybody.</summary>
        public async Task Cross(Cell to)
        {
            var from = current;
            current = to;
            await ExitSensor(from, to);
            await Exit(from, passing: true);
            await EnterSensor(from, to);
            await Enter(to, passing: true);
        }

        /// <summary>Leaves the cell to which it has led. Nobody hears of the piece where it began: it never meant to leave there.</summary>
        public async Task GoBack()
        {
            var from = current;
            current = home;
            await Exit(from, passing: false);
            await ExitSensor(from, home);
            await EnterSensor(from, home);
        }

        /// <param name="passing">Only those react over which a piece can pass; otherwise everybody on the cell.</param>
        public Task Enter(Cell cell, bool passing) => React(
            one => Stands(one, cell, passing) && entered.Add(one), one => one.OnEnter(piece, board));

        public Task Exit(Cell cell, bool passing) => React(
            one => Stands(one, cell, passing) && exited.Add(one), one => one.OnExit(piece, board));

        private Task EnterSensor(Cell from, Cell to) => React(
            one => !one.IsInSensors(from) && one.IsInSensors(to) && Senses(one, true), one => one.OnEnterSensor(piece, board));

        private Task ExitSensor(Cell from, Cell to) => React(
            one => one.IsInSensors(from) && !one.IsInSensors(to) && Senses(one, false), one => one.OnExitSensor(piece, board));

        private static bool Stands(BoardPieceInteractor one, Cell cell, bool passing) =>
            one.BoardPiece is { } owner && owner.Cell == cell && (owner.Traversable || !passing);

        /// <summary>Whether it hears something new: coming and going take turns.</summary>
        private bool Senses(BoardPieceInteractor one, bool now)
        {
            if (sensing.TryGetValue(one, out var before) && before == now) return false;
            sensing[one] = now;
            return true;
        }

        private async Task React(Func<BoardPieceInteractor, bool> hears, Func<BoardPieceInteractor, Task> reaction)
        {
            foreach (var other in others)
            {
                if (!other.IsAlive || !other.Interactable) continue;
                foreach (var interactor in other.Interactors.ToArray())
                {
                    if (hears(interactor)) await interactor.React(piece, reaction);
                }
            }
        }
    }
}
