namespace Pawnhollow.Tests;

/// <summary>Finishes the current chapter from any situation, with moves found by <see cref="ChapterStateSearch"/>.</summary>
public sealed class ChapterSolver(ChapterDriver child)
{
    private const int MaxSteps = 400;

    /// <summary>Cells that a tap did not reach from here: out of view, below a HUD control, or open only to other pieces.</summary>
    private readonly HashSet<Cell> beyond = [];

    /// <summary>Items and creatures to which no path was found.</summary>
    private readonly HashSet<BoardPiece> outOfReach = [];

    private Scene Scene => child.Scene;

    private ChapterTestData TestData => ChapterTestData.All[Scene.Name];

    private BoardPiece Leader => child.PlayerPiece;

    private bool IsDone => TestData.IsFinished(child);

    /// <summary>Plays until the chapter is finished.</summary>
    public void Finish()
    {
        Play(MaxSteps);
        if (!IsDone) throw new TimeoutException($"After {MaxSteps} steps the piece is at {child.NameOf(Leader.Cell)}, not at the end, {TestData.Goals}.");
    }

    public void Play(int steps)
    {
        Settle();
        for (; steps > 0 && !IsDone; steps--) MakeMove();
    }

    /// <summary>Makes some good moves, then random taps. If the chapter is finished, goes on to the next one first.</summary>
    public void PlayWithRandomTaps(Random random)
    {
        Play(random.Next(1, 9));
        if (IsDone && TestData != ChapterTestData.Story[^1]) child.GoThroughGate();
        for (var taps = random.Next(8); taps > 0; taps--) child.TapRandomly(random);
    }

    /// <summary>
    /// Closes all sheets, gives up a battle and waits for the player's turn. Resizes the window so that no button covers the path.
    /// </summary>
    private void Settle()
    {
        child.Game.Game.Display.Resize(1280, 720);
        do
        {
            // A gate may be about to change the scene, or a stall or celebration about to open.
            child.ReturnToChapter();
            child.CloseCelebration();
            child.Game.Until(() => child.HasLeftChapter || child.IsSheetOpen || child.Battle is { PlayerTurn: true } || child.CanMove, 30,
                "the player's turn");
        }
        while (child.HasLeftChapter || child.IsSheetOpen);
        if (child.Battle is not null) child.GiveUpBattle();
    }

    private void MakeMove()
    {
        var search = new ChapterStateSearch(Scene, TestData);
        var searchMove = FindStep(search) ?? throw new InvalidOperationException($"No path leads on from {child.NameOf(Leader.Cell)}.");
        // Switch only if the current piece can't go there, or has tried in vain.
        if (searchMove.PieceName != Leader.PieceName
            && (beyond.Contains(searchMove.To) || !Leader.ComputeMoves(Scene.Find<Board>()!).Contains(searchMove.To)))
            child.SwitchPiece(searchMove.PieceName);
        if (Scene.All<BattleRuler>()
            .Any(battle => battle.IsFinalBattle ? TestData.IsGoal(searchMove.To) : !battle.IsWon && IsOnBattleBoard(battle, searchMove.To)))
            child.WinBattle(searchMove.To);
        else child.Step(searchMove.To);
        if (Leader.Cell == searchMove.From) beyond.Add(searchMove.To);
        else beyond.Clear();
    }

    /// <summary>Finds the move towards the next goal: an item to pay a door, the cell where it is paid, a battle, or the end.</summary>
    private SearchMove? FindStep(ChapterStateSearch search)
    {
        if (Scene.All<BoardDoor>().Where(door => !door.Open).OrderBy(door => search.BoardOf(search.PaymentCellOf(door))).FirstOrDefault() is { } closed)
        {
            if (closed.Payments.FirstOrDefault(payment => child.Count(payment.Item.Name) < payment.Amount) is { } missing)
                return FindStepTo(search, missing.Item);
            var spot = search.PaymentCellOf(closed);
            return FindStep(search, spot, one => one.PlayerCell == spot != (Leader.Cell == spot));
        }
        if (Scene.All<BattleRuler>().Where(one => !one.IsOpenToWorld).Select(one => one.BattleBoard.Navigation).FirstOrDefault() is { } field)
            return FindStep(search, field.First(), one => field.Contains(one.PlayerCell));
        return FindStep(search, ChapterDriver.ParseCell(TestData.Goals.Split(' ')[0], TestData.Rows), one => TestData.IsGoal(one.PlayerCell));
    }

    /// <summary>Finds the move towards the nearest source of an item that can be reached.</summary>
    private SearchMove? FindStepTo(ChapterStateSearch search, Item item)
    {
        var here = search.BoardOf(Leader.Cell);
        foreach (var source in search.SourcesOf(item).Except(outOfReach).OrderBy(source => Math.Abs(search.BoardOf(source.Cell) - here)))
        {
            if (FindStep(search, source.Cell, one => search.IsTaken(source, one)) is { } searchMove) return searchMove;
            outOfReach.Add(source);
        }
        return null;
    }

    /// <summary>Finds the move towards a state. If that occurs on another board, first heads for the next board in its direction.</summary>
    private SearchMove? FindStep(ChapterStateSearch search, Cell place, Func<SearchState, bool> isThere)
    {
        var (here, there) = (search.BoardOf(Leader.Cell), search.BoardOf(place));
        var next = here + Math.Sign(there - here);
        if (here != there) isThere = one => search.BoardOf(one.PlayerCell) == next;
        return search.FindStep(isThere, next, cell => !beyond.Contains(cell)) ?? search.FindStep(isThere, next);
    }

    private static bool IsOnBattleBoard(BattleRuler battle, Cell cell) => battle.BattleBoard.Navigation.Contains(cell);
}
