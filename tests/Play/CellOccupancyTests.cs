namespace Pawnhollow.Tests;

/// <summary>Two pieces never stand on the same cell, whatever moves them: on every shipped board, with any piece and any moves.</summary>
[SlowTest]
public sealed class CellOccupancyTests
{
    private const int MovesInARow = 8;

    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Pieces_never_share_cell_during_random_moves(string chapter)
    {
        var (games, rows) = LongTests.IsWanted ? (20, 20) : (1, 8);
        LongTests.PlayAll(games, seed =>
        {
            using var child = ChapterTestData.All[chapter].Open();
            var walk = new RandomWalk(child, new Random(seed));
            foreach (var board in child.Scene.Find<BoardSequence>()!.Boards)
            {
                for (var row = 0; row < rows; row++) walk.Play(board, MovesInARow);
            }
            foreach (var battle in child.Scene.All<BattleRuler>().Where(battle => !battle.IsFinalBattle)) walk.Fight(battle, MovesInARow);
            child.Game.ExpectNoFailures();
        });
    }

    private sealed class RandomWalk(ChapterDriver child, Random random)
    {
        private readonly Board world = child.Scene.Find<Board>()!;

        /// <summary>Cells that lead to other chapters, into an empty house, or into the last battle.</summary>
        private readonly HashSet<Cell> gates = [.. child.Scene.All<BoardPieceInteractor>()
            .Where(one => one is BoardWorldTransitioner or BoardTransitioner or InteractorLaunchBattle).Select(one => one.BoardPiece!.Cell)];

        private readonly List<string> moves = [];

        /// <summary>Starts at a random cell of a board and stays there.</summary>
        public void Play(Board board, int count)
        {
            var squares = board.SelfAndSubBoards.Where(one => one is { Interior: false, Ruler: not BattleRuler })
                .SelectMany(one => one.Navigation).Except(gates).ToHashSet();
            Begin(squares);
            for (var i = 0; i < count; i++)
            {
                child.Game.RunOnMainThread(() => world.Controller!.Switcher.SwitchPiece("kkkqrbnp"[random.Next(8)].ToString()));
                if (Pick(child.PlayerPiece.ComputeMoves(world).Where(squares.Contains)) is not { } to) continue;
                Note($"{child.PlayerPiece.PieceName} {child.NameOf(child.PlayerPiece.Cell)}-{child.NameOf(to)}");
                child.Game.RunOnMainThread(() => world.Touch(to.Centre));
                child.Game.Step(2);
                Until(() => child.CanMove);
                Look(world.GetPieces());
            }
        }

        /// <summary>Enters a battle from outside, and gives up after some moves.</summary>
        public void Fight(BattleRuler battle, int count)
        {
            var field = battle.BattleBoard;
            var outside = world.Cells.Where(cell => field.Navigation.Any(inside => (inside - cell).Steps == 1)).Except(gates);
            Begin(outside);
            child.Game.RunOnMainThread(() => world.Controller!.Switcher.SwitchPiece("k"));
            if (Pick(child.PlayerPiece.ComputeMoves(world).Where(field.Navigation.Contains)) is not { } entry) return;
            Note($"{child.NameOf(child.PlayerPiece.Cell)}-{child.NameOf(entry)} into {field.GameObject.Name}");
            child.Game.RunOnMainThread(() => world.Touch(entry.Centre));
            Until(() => battle is { IsRunning: true, PlayerTurn: true });
            for (var i = 0; i < count && battle.IsRunning; i++)
            {
                var all = battle.GetSide(player: true).SelectMany(piece => piece.ComputeMoves(field).Select(to => (piece.Cell, To: to))).ToArray();
                if (all.Length == 0) break;
                var (from, to) = random.GetItems(all, 1)[0];
                Note($"{child.NameOf(from)}-{child.NameOf(to)}");
                child.Game.RunOnMainThread(() => field.Touch(from.Centre));
                child.Game.Step(3);
                child.Game.RunOnMainThread(() => field.Touch(to.Centre));
                child.Game.Step(3);
                Until(() => child.CanMove || battle is { IsRunning: true, PlayerTurn: true });
                Look(field.GetPieces());
            }
            child.Game.RunOnMainThread(battle.Leave);
            Until(() => child.CanMove);
            Look(world.GetPieces());
        }

        private void Begin(IEnumerable<Cell> squares)
        {
            moves.Clear();
            if (Pick(squares.Where(cell => world.GetPieces(cell, includeSubBoards: true).Count == 0)) is not { } start) return;
            child.Game.RunOnMainThread(() =>
            {
                child.PlayerPiece.GameObject.WorldPosition = start.Centre;
                child.PlayerPiece.UpdateCellFromPosition();
            });
            child.Game.Step(2);
        }

        private void Look(IEnumerable<BoardPiece> pieces)
        {
            var shared = pieces.Where(piece => piece.Type != BoardPieceType.Interactive)
                .GroupBy(piece => piece.Cell).FirstOrDefault(square => square.Count() > 1);
            if (shared is null) return;
            child.Game.SavePicture($"one-to-a-square-{child.Scene.Name}");
            Assert.Fail($"{string.Join(" and ", shared.Select(piece => piece.GameObject.Name))} stand on {child.NameOf(shared.Key)} after {string.Join(", ", moves)}");
        }

        /// <summary>Waits for the condition and closes any cards and celebrations meanwhile.</summary>
        private void Until(Func<bool> condition)
        {
            child.Game.Until(() => condition() || child.IsSheetOpen, 30, $"the turn after {string.Join(", ", moves)}");
            while (child.IsSheetOpen)
            {
                child.CloseCelebration();
                child.Game.Until(() => condition() || child.IsSheetOpen, 30, $"the turn after {string.Join(", ", moves)}");
            }
        }

        private void Note(string move) => moves.Add(move);

        private Cell? Pick(IEnumerable<Cell> cells) => cells.ToArray() is { Length: > 0 } some ? random.GetItems(some, 1)[0] : null;
    }
}
