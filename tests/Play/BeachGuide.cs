using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Knows the beach by heart and finishes the chapter from wherever a child has left it.</summary>
public sealed class BeachGuide(BeachPlayer child)
{
    private const int MostSteps = 400;

    private static readonly Dictionary<string, string> Fights = new()
    {
        ["Battle field"] = "12,1-15,1 15,1-15,2 15,2-16,2",
        ["Hunting ground"] = "19,3-20,3 20,3-20,4 20,4-23,4",
    };

    private readonly BeachWays ways = new(TiledMap.Load(Path.Combine(AppContext.BaseDirectory, "assets", "boards", "beach.tmx")));

    private Scene Scene => child.Scene;

    private BoardPiece Leader => child.Leader;

    /// <summary>Plays on until the child stands before the closed gate.</summary>
    public void Finish()
    {
        Play(MostSteps);
        if (Leader.Cell != ways.Goal)
            throw new TimeoutException($"After {MostSteps} steps the piece is at {Leader.Cell}, not before the gate.");
    }

    public void Play(int steps)
    {
        Settle();
        for (; steps > 0 && Leader.Cell != ways.Goal; steps--) Go(Choose());
    }

    /// <summary>Closes what is open, gives up a fight, and waits for the turn, in a window in which no button lies over the way.</summary>
    private void Settle()
    {
        child.Game.Game.Display.Resize(1280, 720);
        child.ComeBack();
        var session = Scene.Find<BoardController>()!;
        child.Game.Until(() => child.Battle is { PlayerTurn: true }
            || session.CurrentState == BoardController.State.Playing && child.World.PlayerTurn, 30);
        if (child.Battle is not null) child.Leave();
    }

    /// <summary>What has to be reached next: coins, the place before a door, a fight, or the gate.</summary>
    private Func<Cell, bool> Choose()
    {
        var doors = Scene.All<BoardDoor>().OrderBy(door => door is BoardJail).ToArray();
        foreach (var door in doors.Where(door => door.Open)) ways.Open(CellOf(door));
        ways.HasRook = child.Count("rook") > 0;
        if (Array.Find(doors, door => !door.Open) is { } closed)
        {
            var spot = CellOf(Scene.All<BoardTradingSpot>().Single(one => one.Trader == closed));
            if (child.Count("coin") >= closed.Payments.Sum(payment => payment.Amount)) return cell => cell == spot != (Leader.Cell == spot);
            var coins = Scene.All<BoardPieceItem>().Where(item => item is { Picked: false, Item.Name: "coin" }).Select(CellOf).ToHashSet();
            return coins.Contains;
        }
        var battle = Scene.All<BattleRuler>().FirstOrDefault(one => !one.IsWon);
        return battle is null ? cell => cell == ways.Goal : battle.BattleBoard.Navigation.Contains;
    }

    private void Go(Func<Cell, bool> isThere)
    {
        var step = ways.FindStep(Look(), isThere) ?? throw new InvalidOperationException($"No way leads on from {Leader.Cell}.");
        var world = Scene.Find<Board>()!;
        if (!Leader.ComputeMoves(world).Contains(step)) child.Become(Leader.PieceName == "k" ? "r" : "k");
        var battle = Scene.All<BattleRuler>().FirstOrDefault(one => !one.IsWon && one.BattleBoard.Navigation.Contains(step));
        if (battle is null) child.Step(step);
        else Fight(battle, step);
    }

    private void Fight(BattleRuler battle, Cell step)
    {
        child.Enter(step);
        try
        {
            child.Fight(Fights[battle.BattleBoard.Thing.Name]);
        }
        catch (Exception exception) when (exception is TimeoutException or InvalidOperationException && child.Battle is not null)
        {
            // The other side has played something else this time.
            child.Leave();
        }
        child.Game.Until(() => child.World.PlayerTurn, 15);
    }

    private BeachWays.Situation Look()
    {
        var crab = Scene.Find<PinchingCrab>()!;
        var urchin = Scene.Find<Urchin>()!;
        return new BeachWays.Situation(
            Leader.Cell,
            crab.Path.ToList().IndexOf(CellOf(crab)),
            !crab.Thing.Get<SpringBack>().IsTight,
            ways.StoodAtFirst(CellOf(urchin)) != urchin.Thing.Get<SpringBack>().IsTight,
            Scene.Find<Lighthouse>() is null);
    }

    private static Cell CellOf(Component component) => Cell.At(component.Thing.WorldPosition);
}
