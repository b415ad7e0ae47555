using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>
/// A game on boards that are drawn with letters. "K" is the child's piece, which starts as a king; k q r b n p are enemies,
/// "o" is something to step on, "x" something in the way, "#" water. The lower left cell is 0,0.
/// </summary>
internal sealed class BoardGame : SceneTemplate, IDisposable
{
    private readonly BoardPlan plan;

    public BoardGame(BoardPlan plan, params Action<Game>[] parts)
    {
        this.plan = plan;
        Game = new TestGame([game => ChessPieces.Install(game.Content), InstallThings, .. parts]);
        Scene = Game.Load(this);
    }

    public static BoardLegend Legend { get; } = new BoardLegend().Ground('.', "Sand").Ground('#', "Sea", walkable: false)
        .Thing('K', "Leader").Thing('o', "Coin").Thing('x', "Rock")
        .Thing('k', "white k").Thing('q', "white q").Thing('r', "white r").Thing('b', "white b").Thing('n', "white n").Thing('p', "white p");

    public TestGame Game { get; }

    public Scene Scene { get; }

    public Board Board => Scene.Find<Board>()!;

    public BoardPiece Leader => Scene.Find<BoardPiecePlayer>(true)!.BoardPiece;

    public static BoardPlan Read(string drawing, string rules = "", string name = "Beach", Cell corner = default) =>
        Legend.Read(name, drawing.Replace('/', '\n'), corner) with { Rules = rules };

    public Board Find(string name) => Scene.All<Board>().First(board => board.Thing.Name == name);

    public BoardPiece PieceAt(int x, int y) => Board.GetPieces(new Cell(x, y), true).Single();

    public void Tap(int x, int y) => Game.Do(() => Board.Touch(new Cell(x, y).Centre));

    public override void Install(Container services) => BoardServices.Install(services);

    public override void Build(Scene scene)
    {
        foreach (var board in BoardBuilder.Build(scene.Game.Content, plan)) scene.Add(board);
    }

    public void Dispose() => Game.Dispose();

    private static void InstallThings(Game game)
    {
        var content = game.Content;
        content.Add<ThingTemplate>("Leader", _ => Piece(content, "player k", new BoardPiecePlayer()));
        foreach (var piece in ChessPieces.White) content.Add<ThingTemplate>($"white {piece.PieceName}", _ => Piece(content, $"white {piece.PieceName}"));
        content.Add<ThingTemplate>("Coin", _ => new Thing("Coin",
            new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true }, new BoardPieceInteractor()));
        content.Add<ThingTemplate>("Rock", _ => new Thing("Rock", new BoardPiece { Type = BoardPieceType.Interactive }));
    }

    private static Thing Piece(Catalogue content, string name, params Component[] components)
    {
        var piece = new BoardPiece();
        var thing = new Thing(name, [piece, .. components]);
        piece.Configure(content.Get<BoardPieceConfig>(name));
        thing.Add(new HoppingAnimator());
        return thing;
    }

    /// <summary>Takes a tenth of a second for each move.</summary>
    private sealed class HoppingAnimator : BoardPieceAnimator
    {
        public override async Task Move(System.Numerics.Vector2 from, System.Numerics.Vector2 to, float speed = 1) =>
            await Tween(0.1, t => Thing.WorldPosition = System.Numerics.Vector2.Lerp(from, to, t));

        public override Task Attack(System.Numerics.Vector2 from, System.Numerics.Vector2 to, BoardPiece target, float speed = 1) => Move(from, to);
    }
}
