using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Knows all chapters by heart, and finishes that in which the child is from wherever it was left.</summary>
public sealed class ChapterSolver(ChapterDriver child)
{
    private const int MaxSteps = 400;

    /// <summary>Squares to which a touch did not lead from here: out of view, below a control, or open to other pieces only.</summary>
    private readonly HashSet<Cell> beyond = [];

    /// <summary>What can't be had from here.</summary>
    private readonly HashSet<BoardPiece> outOfReach = [];

    private Scene Scene => child.Scene;

    private ChapterTestData Book => ChapterTestData.All[Scene.Name];

    private BoardPiece Leader => child.Leader;

    private bool IsDone => Book.IsFinished(child);

    /// <summary>Plays on until the child has come to the end of the chapter.</summary>
    public void Finish()
    {
        Play(MaxSteps);
        if (!IsDone) throw new TimeoutException($"After {MaxSteps} steps the piece is at {Leader.Cell}, not at the end, {Book.Goals}.");
    }

    public void Play(int steps)
    {
        Settle();
        for (; steps > 0 && !IsDone; steps--) Go();
    }

    /// <summary>Plays some steps well, and then taps wildly. At the end of a chapter that leads into the next.</summary>
    public void PlayBadly(Random random)
    {
        Play(random.Next(1, 9));
        if (IsDone && Book != ChapterTestData.Story[^1]) child.GoThroughGate();
        for (var taps = random.Next(8); taps > 0; taps--) child.TapWildly(random);
    }

    /// <summary>Closes what is open, gives up a fight, and waits for the turn, in a window in which no button lies over the way.</summary>
    private void Settle()
    {
        child.Game.Game.Display.Resize(1280, 720);
        do
        {
            // A gate may be about to lead away, a stall or a celebration about to open.
            child.ComeBack();
            child.EndCelebration();
            child.Game.Until(() => child.IsAway || child.IsSomethingOpen || child.Battle is { PlayerTurn: true } || child.CanGo, 30,
                "the turn of the child");
        }
        while (child.IsAway || child.IsSomethingOpen);
        if (child.Battle is not null) child.Leave();
    }

    private void Go()
    {
        var search = new ChapterStateSearch(Scene, Book.Meet);
        var searchMove = FindStep(search) ?? throw new InvalidOperationException($"No way leads on from {Leader.Cell}.");
        // Another piece may be sent back from there.
        if (searchMove.PieceName != Leader.PieceName
            && (beyond.Contains(searchMove.To) || !Leader.ComputeMoves(Scene.Find<Board>()!).Contains(searchMove.To)))
            child.SwitchPiece(searchMove.PieceName);
        if (Scene.All<BattleRuler>().Any(battle => battle.IsFinalBattle ? Book.IsGoal(searchMove.To) : !battle.IsWon && Holds(battle, searchMove.To)))
            child.Win(searchMove.To);
        else child.Step(searchMove.To);
        if (Leader.Cell == searchMove.From) beyond.Add(searchMove.To);
        else beyond.Clear();
    }

    /// <summary>What has to be reached next: something with which a door can be paid, the place before it, a fight, or the end.</summary>
    private SearchMove? FindStep(ChapterStateSearch search)
    {
        if (Scene.All<BoardDoor>().Where(door => !door.Open).OrderBy(door => search.BoardOf(search.SpotOf(door))).FirstOrDefault() is { } closed)
        {
            if (closed.Payments.FirstOrDefault(payment => child.Count(payment.Item.Name) < payment.Amount) is { } missing)
                return FindStepTo(search, missing.Item);
            var spot = search.SpotOf(closed);
            return FindStep(search, spot, one => one.Leader == spot != (Leader.Cell == spot));
        }
        if (Scene.All<BattleRuler>().Where(one => !one.IsOpenToWorld).Select(one => one.BattleBoard.Navigation).FirstOrDefault() is { } field)
            return FindStep(search, field.First(), one => field.Contains(one.Leader));
        return FindStep(search, ChapterDriver.Read(Book.Goals.Split(' ')[0], Book.Rows), one => Book.IsGoal(one.Leader));
    }

    /// <summary>To the nearest of them that can be had.</summary>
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

    /// <summary>If this comes about on another board, the child first has to get to the board that lies on the way there.</summary>
    private SearchMove? FindStep(ChapterStateSearch search, Cell place, Func<SearchState, bool> isThere)
    {
        var (here, there) = (search.BoardOf(Leader.Cell), search.BoardOf(place));
        var next = here + Math.Sign(there - here);
        if (here != there) isThere = one => search.BoardOf(one.Leader) == next;
        return search.FindStep(isThere, next, cell => !beyond.Contains(cell)) ?? search.FindStep(isThere, next);
    }

    private static bool Holds(BattleRuler battle, Cell cell) => battle.BattleBoard.Navigation.Contains(cell);
}
