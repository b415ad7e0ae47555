using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>A child who plays the first chapter by taps. Places are those of the map: column and row from its upper left corner.</summary>
public sealed class BeachPlayer : IDisposable
{
    private const int MapHeight = 20;

    private readonly Scene scene;

    public BeachPlayer()
    {
        Game = new TestGame(AllContent.Install);
        scene = Game.Load(new BeachChapter());
    }

    public TestGame Game { get; }

    public BoardPiece Leader => scene.Find<BoardPiecePlayer>(true)!.BoardPiece;

    public LeaderModeRules World => scene.Find<LeaderModeRules>()!;

    public Inventory Inventory => scene.Services.Get<InventorySystem>().Inventory;

    /// <summary>The fight in which the child is just now.</summary>
    public BattleRuler? Battle => scene.All<BattleRuler>()
        .FirstOrDefault(battle => battle.BattleBoard.Controller!.CurrentState is BoardController.State.SettingUp or BoardController.State.Playing);

    /// <summary>Those that nobody has answered yet.</summary>
    private IEnumerable<System.Numerics.Vector2> Taps => scene.Find<BoardController>()!.Moves;

    public static Cell At(string place)
    {
        var numbers = place.Split(',').Select(int.Parse).ToArray();
        return new Cell(numbers[0], MapHeight - 1 - numbers[1]);
    }

    public void Dispose() => Game.Dispose();

    public int Count(string item) => Inventory.Count(Game.Game.Content.Get<Item>(item));

    /// <summary>Puts the child's piece somewhere, to begin there.</summary>
    public void Begin(string place)
    {
        Game.Do(() =>
        {
            Leader.Thing.WorldPosition = At(place).Centre;
            Leader.UpdateCellFromPosition();
        });
        Game.Wait(1);
    }

    /// <summary>Taps one square after the other, and stands there each time.</summary>
    public void Walk(string way)
    {
        foreach (var place in way.Split(' '))
        {
            Step(place);
            if (Leader.Cell != At(place)) throw new InvalidOperationException($"The piece came to {Leader.Cell}, not to {place}.");
        }
    }

    /// <summary>Taps a square and waits until the child's turn comes again, wherever that led.</summary>
    public void Step(string place)
    {
        Game.Until(() => World.PlayerTurn, what: $"the turn before {place}");
        Game.Tap(At(place));
        Game.Until(() => !Taps.Any() && World.PlayerTurn, what: $"the turn after {place}");
    }

    /// <summary>Touches a piece in the bar.</summary>
    public void Become(string letter)
    {
        Game.Tap(letter);
        Game.Until(() => Leader.PieceName == letter, what: $"the child's piece as {letter}");
    }

    /// <summary>Steps onto the field of a fight. A child doesn't wait longer than six seconds for its first move.</summary>
    public void Enter(string place)
    {
        Game.Until(() => World.PlayerTurn);
        var start = Game.Game.Clock.Time;
        Game.Tap(At(place));
        Game.Until(() => Battle is not null, what: "a fight");
        Game.Until(() => Battle!.PlayerTurn);
        if (Game.Game.Clock.Time - start > 6) throw new TimeoutException($"The fight at {place} took {Game.Game.Clock.Time - start:0.0} s to open.");
    }

    /// <summary>Moves in a fight, such as "12,1-14,1", until it is over or the child's turn comes again.</summary>
    public void Fight(string moves)
    {
        foreach (var move in moves.Split(' '))
        {
            var battle = Battle ?? throw new InvalidOperationException($"Nobody fights any more before {move}.");
            Game.Tap(At(move.Split('-')[0]));
            Game.Wait(0.2);
            Game.Tap(At(move.Split('-')[1]));
            Game.Until(() => !battle.PlayerTurn, 2, $"the move {move}");
            Game.Until(() => battle.PlayerTurn || Battle is null, 15, $"the answer to {move}");
        }
    }

    /// <summary>Taps and saves what follows as a row of pictures.</summary>
    public void Film(string name, string place, int count, double every)
    {
        Game.Tap(At(place));
        Film(name, count, every);
    }

    public void Film(string name, int count, double every)
    {
        for (var i = 0; i < count; i++)
        {
            Game.Save($"film-{name}-{i:00}");
            Game.Wait(every);
        }
    }
}
