using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>
/// A game on boards that are drawn with letters. "K" is the player's piece, which starts as a king; k q r b n p are enemies, M Q R B N P
/// the player's pieces in a battle, with M as the king. "o" is a walkable object, "x" an obstacle, "^" and "v" are extended and retracted
/// spikes, "h" is a rabbit, "C" a crown, "+" a promotion cell, "#" water. The lower left cell is 0,0. Tests of the rules use it without
/// rendering; tests of the game add rendering and sound.
/// </summary>
internal sealed partial class BoardGame : SceneTemplate, IDisposable
{
    private readonly BoardDefinition definition;

    public BoardGame(BoardDefinition definition, params Action<Game>[] parts)
    {
        this.definition = definition;
        Game = new TestGame([AddRules, InstallThings, InMemorySaveSerializer.Install, .. parts]);
        Scene = Game.Load(this);
    }

    public static BoardLegend Legend { get; } = new BoardLegend().Ground('.').Ground('#', walkable: false)
        .Object('K', "Leader").Object('o', "Coin").Object('x', "Rock")
        .Object('k', "white k").Object('q', "white q").Object('r', "white r").Object('b', "white b").Object('n', "white n").Object('p', "white p")
        .Object('M', "black k").Object('Q', "black q").Object('R', "black r").Object('B', "black b").Object('N', "black n").Object('P', "black p")
        .Object('^', "Spikes").Object('v', "Hidden spikes").Object('h', "Rabbit").Object('C', "Crown")
        .Object('+', "Promotion");

    public TestGame Game { get; }

    public Scene Scene { get; private set; }

    public Board Board => Scene.Find<Board>()!;

    public BoardPiece PlayerPiece => Scene.Find<BoardPiecePlayer>(includeInactive: true)!.BoardPiece;

    public static BoardDefinition Read(string drawing, string rules = "", string name = "Beach", Cell corner = default) =>
        Legend.Read(name, drawing.Replace('/', '\n'), corner) with { Rules = rules };

    public Board Find(string name) => Scene.All<Board>().First(board => board.GameObject.Name == name);

    public BoardPiece PieceAt(int x, int y) => Board.GetPieces(new Cell(x, y), includeSubBoards: true).Single();

    /// <summary>Taps the centre of a cell. The board to which the cell belongs receives the tap.</summary>
    public void Tap(int x, int y) => Game.RunOnMainThread(() => (Board.GetContainer(new Cell(x, y)) ?? Board).Touch(new Cell(x, y).Centre));

    /// <summary>Taps a cell of the world and runs the game until the player's next turn.</summary>
    public void Walk(Cell to)
    {
        var rules = Board.GameObject.FindBelow<LeaderModeRules>()!;
        Game.Until(() => rules.PlayerTurn);
        Tap(to.X, to.Y);
        Game.Until(() => Board.Controller!.Moves.Count == 0);
        Game.Until(() => rules.PlayerTurn);
    }

    /// <summary>Adds behaviours that the piece runs in its turns.</summary>
    public void AddBehaviors(BoardPiece piece, params BoardPieceBehavior[] behaviours) => Game.RunOnMainThread(() =>
    {
        foreach (var behaviour in behaviours) piece.GameObject.Add(behaviour);
        piece.Behaviors.SubBehaviors.AddRange(behaviours);
    });

    /// <summary>Saves, then loads the scene again, as after a restart of the game.</summary>
    public void Restart()
    {
        Game.RunOnMainThread(() => Game.Game.Services.Get<SaveSystem>().Save());
        Scene = Game.Load(this);
    }

    public void Dispose() => Game.Dispose();

    private static void InstallThings(Game game)
    {
        var content = game.Content;
        content.Add<ObjectTemplate>("Leader", _ => Piece(content, "player k", new BoardPiecePlayer()));
        foreach (var name in ChessPieces.White.Concat(ChessPieces.Black).Select(piece => $"{piece.Team} {piece.PieceName}"))
            content.Add<ObjectTemplate>(name, _ => Piece(content, name));
        content.Add<ObjectTemplate>("Coin", _ => new GameObject("Coin",
            new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true }, new BoardPieceInteractor()));
        content.Add<ObjectTemplate>("Rock", _ => new GameObject("Rock", new BoardPiece { Type = BoardPieceType.Interactive }));
        content.Add<ObjectTemplate>("Spikes", _ => MakeSpikes(true));
        content.Add<ObjectTemplate>("Hidden spikes", _ => MakeSpikes(false));
        content.Add<ObjectTemplate>("Rabbit", placementContext => MakeRabbit(placementContext.Definition.Waypoints));
        content.Add<ObjectTemplate>("Crown", _ => new GameObject("Crown",
            new BoardPiece { Type = BoardPieceType.Chess, Team = "white", Eatable = true }, MakePrize()));
        content.Add<ObjectTemplate>("Promotion", _ => new GameObject("Promotion",
            new BoardPiece { Type = BoardPieceType.Interactive, PieceName = "promotion", Walkable = true },
            new InteractorPromotion { PieceConfPromotion = content.Get<BoardPieceConfig>("black q") }));
    }

    private static GameObject MakeSpikes(bool areOut)
    {
        var behavior = new BehaviorSpikes();
        return new GameObject("Spikes",
            new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Behaviors = new() { SubBehaviors = [behavior] } },
            new Spikes { AreOutAtStart = areOut }, behavior, new SpikesInteractors());
    }

    /// <summary>Creates a rabbit, which jumps two cells at a time and only onto free cells.</summary>
    private static GameObject MakeRabbit(IReadOnlyList<Cell> path)
    {
        var hops = new BoardPieceMoveProvider
        {
            RelativesPositions = [.. new RelativePos[] { new(2, 0), new(0, 2), new(-2, 0), new(0, -2) }.Select(hop => hop with { OnlyOnFreeCell = true })],
        };
        var behavior = new BehaviorPath { Path = path };
        return new GameObject("rabbit", new BoardPiece
        {
            Type = BoardPieceType.Chess,
            Team = "white",
            Eatable = true,
            IsFriend = true,
            MoveProviders = [hops],
            Behaviors = new() { SubBehaviors = [behavior] },
        }, behavior)
        {
            new GameObject("Body", new HoppingAnimator()),
        };
    }

    private static GameObject Piece(Catalogue content, string name, params Component[] components)
    {
        var piece = new BoardPiece();
        var gameObject = new GameObject(name, [piece, .. components]);
        piece.Configure(content.Get<BoardPieceConfig>(name));
        gameObject.Add(new HoppingAnimator());
        return gameObject;
    }

    /// <summary>Moves the object to its new cell in 0.1 s.</summary>
    private sealed class HoppingAnimator : BoardPieceAnimator
    {
        public override async Task Move(System.Numerics.Vector2 from, System.Numerics.Vector2 to, float speed = 1) =>
            await Tween(0.1, t => GameObject.WorldPosition = System.Numerics.Vector2.Lerp(from, to, t));

        public override Task Attack(System.Numerics.Vector2 from, System.Numerics.Vector2 to, BoardPiece target, float speed = 1) =>
            Move(from, to);
    }
}
