using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Walks a piece over a board and lets everything on its way react: what it leaves, what it passes over, what senses it,
/// and what it steps on. Each hears of a walk once. What happens on the last cell is waited for.
/// </summary>
public sealed class BoardPieceInteractorManager(Board board)
{
    /// <summary>Walks the piece there and waits for the reactions. Returns who was taken.</summary>
    public async Task<BoardPiece?> UpdateInteractors(BoardPiece piece, Cell from, Cell to)
    {
        var neighbours = board.GetPieces();
        if (board.Controller?.Switcher.CurrentPiece is { } leader) neighbours.Remove(leader);
        var walk = new Walk(piece, board, neighbours);
        await walk.Exit(from, false);

        var current = from;
        var move = ChessUtils.MovePieces(piece, board, from, to);
        while (!move.IsCompleted)
        {
            foreach (var cell in CellsBetween(current, piece.Thing.WorldPosition))
            {
                if (cell == to) break;
                // Passing over something holds nobody up.
                walk.Pass(current, cell);
                current = cell;
            }
            await Frame();
        }
        var prey = await move;

        foreach (var cell in CellsBetween(current, to.Centre).Append(to).Distinct())
        {
            if (cell == current) continue;
            await walk.Cross(current, cell);
            current = cell;
        }
        await walk.Enter(to, false);
        return prey;
    }

    /// <summary>The cells after the first on the straight way to a point: those that a step of one cell after the other meets.</summary>
    internal static List<Cell> CellsBetween(Cell from, Vector2 point)
    {
        var start = InCells(from.Centre);
        var way = InCells(point) - start;
        var length = way.Length();
        var cells = new List<Cell>();
        for (var steps = 1; steps <= length + 0.001f; steps++)
        {
            var place = start + way / length * steps;
            var cell = new Cell((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
            if (cell != from && !cells.Contains(cell)) cells.Add(cell);
        }
        return cells;
    }

    private static Vector2 InCells(Vector2 point) => point / new Vector2(1, Units.CellDepth);

    /// <summary>One walk, with those who may react to it.</summary>
    private sealed class Walk(BoardPiece piece, Board board, List<BoardPiece> neighbours)
    {
        private readonly HashSet<BoardPieceInteractor> entered = [];
        private readonly HashSet<BoardPieceInteractor> exited = [];
        private readonly Dictionary<BoardPieceInteractor, bool> sensing = [];

        public void Pass(Cell from, Cell to)
        {
            _ = piece.Run(() => ExitSensor(from, to));
            _ = piece.Run(() => Exit(from, true));
            _ = piece.Run(() => EnterSensor(from, to));
            _ = piece.Run(() => Enter(to, true));
        }

        public async Task Cross(Cell from, Cell to)
        {
            await ExitSensor(from, to);
            await Exit(from, true);
            await EnterSensor(from, to);
            await Enter(to, true);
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
            foreach (var neighbour in neighbours)
            {
                if (!neighbour.IsAlive || !neighbour.Interactable) continue;
                foreach (var interactor in neighbour.Interactors.ToArray())
                {
                    if (hears(interactor)) await interactor.React(piece, reaction);
                }
            }
        }
    }
}
