using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Knows all chapters by heart, and finishes that in which the child is from wherever it was left.</summary>
public sealed class ChapterGuide(ChapterPlayer child)
{
    private const int MostSteps = 400;

    /// <summary>Squares that could not be touched from where the piece is: out of view, or below a control.</summary>
    private readonly HashSet<Cell> beyond = [];

    private Scene Scene => child.Scene;

    private Guidebook Book => Guidebook.All[Scene.Name];

    private BoardPiece Leader => child.Leader;

    private bool IsDone => Book.IsGoal(Leader.Cell);

    /// <summary>Plays on until the child stands at the end of the chapter.</summary>
    public void Finish()
    {
        Play(MostSteps);
        if (!IsDone) throw new TimeoutException($"After {MostSteps} steps the piece is at {Leader.Cell}, not at the end, {Book.Goals}.");
    }

    public void Play(int steps)
    {
        Settle();
        for (; steps > 0 && !IsDone; steps--) Go();
    }

    /// <summary>Closes what is open, gives up a fight, and waits for the turn, in a window in which no button lies over the way.</summary>
    private void Settle()
    {
        child.Game.Game.Display.Resize(1280, 720);
        child.ComeBack();
        child.Game.Until(() => child.Battle is { PlayerTurn: true }
            || child.World.Thing.FindAbove<BoardController>()!.CurrentState == BoardController.State.Playing && child.World.PlayerTurn, 30);
        if (child.Battle is not null) child.Leave();
    }

    /// <summary>What has to be reached next: coins, the place before a door, a fight, or the end.</summary>
    private Func<Situation, bool> Choose(ChapterWays ways)
    {
        if (Scene.All<BoardDoor>().OrderBy(door => door is BoardJail).FirstOrDefault(door => !door.Open) is { } closed)
        {
            var spot = ways.SpotOf(closed);
            if (closed.Payments.FirstOrDefault(payment => child.Count(payment.Item.Name) < payment.Amount) is not { } missing)
                return one => one.Leader == spot != (Leader.Cell == spot);
            var finds = Scene.All<BoardPieceItem>().Where(item => !item.Picked && item.Item == missing.Item)
                .Select(item => item.BoardPiece!.Cell).ToHashSet();
            return one => finds.Contains(one.Leader);
        }
        return FindBattle(_ => true) is { } battle
            ? one => battle.BattleBoard.Navigation.Contains(one.Leader)
            : one => Book.IsGoal(one.Leader);
    }

    private void Go()
    {
        var ways = new ChapterWays(Scene, Book.Meet);
        var step = ways.FindStep(Choose(ways), cell => !beyond.Contains(cell)) ?? ways.FindStep(Choose(ways))
            ?? throw new InvalidOperationException($"No way leads on from {Leader.Cell}.");
        if (step.PieceName != Leader.PieceName && !Leader.ComputeMoves(Scene.Find<Board>()!).Contains(step.To))
            child.Become(step.PieceName);
        if (FindBattle(one => one.BattleBoard.Navigation.Contains(step.To)) is { } battle) Fight(battle, step.To);
        else child.Step(step.To);
        if (Leader.Cell == step.From) beyond.Add(step.To);
        else beyond.Clear();
    }

    private BattleRuler? FindBattle(Func<BattleRuler, bool> fits) => Scene.All<BattleRuler>().FirstOrDefault(one => !one.IsWon && fits(one));

    private void Fight(BattleRuler battle, Cell step)
    {
        child.Enter(step);
        try
        {
            child.Fight(Book.Fights[battle.BattleBoard.Thing.Name]);
        }
        catch (Exception exception) when (exception is TimeoutException or InvalidOperationException && child.Battle is not null)
        {
            // The other side has played something else this time.
            child.Leave();
        }
        child.Game.Until(() => child.World.PlayerTurn, 15);
    }
}
