using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>A cave leads from the beach to a stone hall and back; another transition joins two ends of the beach.</summary>
public sealed class BoardTransitionTests : IDisposable
{
    private static readonly BoardTransition Cave = new() { KeepCurrentPlayer = true, ActiveLayerTo = true };
    private static readonly BoardTransition Curtain = new() { ActiveLayerTo = true };

    private readonly TestGame game;

    public BoardTransitionTests() => game = new TestGame(AllContent.Install, game =>
    {
        Add("Cave", Cave, "Hall", new Cell(20, 1));
        Add("Exit", Cave, "Beach", new Cell(3, 2));
        Add("Tunnel", Cave, "Beach", new Cell(6, 0));
        Add("Curtain", Curtain, "Hall", new Cell(20, 1));
        Add("Back", Curtain, "Beach", new Cell(3, 2));

        void Add(string name, BoardTransition transition, string to, Cell cell) => game.Content.Add<ObjectTemplate>(name, placementContext =>
        {
            var mouth = new BoardTransitioner { Transition = transition, NewPosition = cell };
            placementContext.LinkBoard("to", board => mouth.BoardToEnter = board);
            return new GameObject(name, new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true }, mouth);
        });
    });

    private static Board Board(Scene scene, string name) => scene.All<Board>().First(board => board.GameObject.Name == name);

    private BoardPiece King => game.Game.Scenes.Active!.Find<BoardPiecePlayer>(true)!.BoardPiece;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Transition_into_cave_and_back_keeps_piece_kind()
    {
        var scene = Load();
        game.Wait(0.5);
        var (beach, hall) = (Board(scene, "Beach"), Board(scene, "Hall"));
        game.RunOnMainThread(() => beach.Controller!.Switcher.SwitchPiece("r"));
        game.Tap(new Cell(3, 2));
        game.Until(() => King.Cell == new Cell(20, 1));
        game.SavePicture("cave-1-dark");
        game.Until(() => !scene.Services.Get<BoardTransitionFadeSystem>().IsBusy);
        // The camera jumps to the piece while the screen is covered.
        Assert.True(game.Game.Display.Camera!.View.Contains(King.GameObject.WorldPosition.X, King.GameObject.WorldPosition.Y));
        game.Wait(1.2);
        game.SavePicture("cave-2-hall");
        Assert.Equal(("r", true, false), (King.PieceName, hall.ContainsPiece(King), beach.ContainsPiece(King)));
        game.Tap(new Cell(20, 0));
        game.Until(() => King.Cell == new Cell(3, 2) && beach.ContainsPiece(King));
        game.Wait(2);
        game.Tap(new Cell(4, 2));
        game.Until(() => King.Cell == new Cell(4, 2));
        game.ExpectNoFailures();
    }

    /// <summary>The piece steps back into the exit while the cover is still fading out.</summary>
    [Fact]
    public void Boards_switch_under_cover_if_piece_turns_back_at_once()
    {
        var scene = Load();
        game.Wait(0.5);
        game.RunOnMainThread(() => Board(scene, "Beach").Controller!.Switcher.SwitchPiece("r"));
        game.Tap(new Cell(3, 2));
        game.Until(() => Board(scene, "Hall").Ruler!.PlayerTurn && King.Cell == new Cell(20, 1));
        game.RunOnMainThread(() => Board(scene, "Hall").Touch(new Cell(20, 0).Centre));
        game.Until(() => King.Cell == new Cell(3, 2));
        Assert.Equal(1, scene.All<DimLayer>().Single(cover => cover.GameObject.Name == "Fade" && cover.GameObject.IsActiveInTree).Opacity);
        game.Wait(2);
        Assert.DoesNotContain(scene.All<DimLayer>(), cover => cover.GameObject.Name == "Fade");
        game.ExpectNoFailures();
    }

    [Fact]
    public void Transition_can_switch_to_another_piece_and_back()
    {
        var scene = Load(".K..\n.b..");
        game.Wait(0.5);
        var (beach, hall) = (Board(scene, "Beach"), Board(scene, "Hall"));
        var (first, second) = (Leader(beach), Leader(hall));
        Walk(first, new(1, 1), new(2, 1), new(3, 1));
        game.Until(() => !scene.Services.Get<BoardTransitionFadeSystem>().IsBusy);
        game.Wait(1.2);
        game.SavePicture("curtain");
        Assert.True(first.HasVanished);
        Walk(second, new Cell(21, 0));
        game.Until(() => !scene.Services.Get<BoardTransitionFadeSystem>().IsBusy);
        game.Wait(1.2);
        Assert.False(first.HasVanished);
        Walk(first, new Cell(4, 1));
        game.ExpectNoFailures();

        BoardPiece Leader(Board board) => board.Pieces.Single(piece => piece.GameObject.Find<BoardPiecePlayer>() is not null);
    }

    [Fact]
    public void Failed_transition_removes_cover_and_play_continues()
    {
        var scene = Load();
        game.Wait(0.5);
        var king = King;
        game.RunOnMainThread(() => Board(scene, "Beach").RemovePiece(king));
        game.RunToEnd(() => scene.All<BoardTransitioner>().First(way => way.GameObject.Name == "Cave").OnEnter(king, Board(scene, "Beach")));
        game.Wait(2.5);
        game.SavePicture("curtain-torn");
        Assert.Contains("failed to move the player's piece", Assert.Single(game.Failures));
        Assert.False(scene.Services.Get<BoardTransitionFadeSystem>().IsBusy);
        Walk(king, new Cell(1, 1));
    }

    [Fact]
    public void Transition_within_one_board_moves_piece()
    {
        Load();
        game.Wait(0.5);
        Walk(King, new(1, 1), new(2, 0));
        game.Until(() => King.Cell == new Cell(6, 0));
        game.Wait(0.2);
        Assert.Equal(new Cell(6, 0).Centre, King.GameObject.Get<BoardPiecePlayer>().ValidatedPosition);
        game.Tap(new Cell(5, 1));
        game.Until(() => King.Cell == new Cell(5, 1));
        game.ExpectNoFailures();
    }

    private Scene Load(string hall = "....\ne...") => game.Load(new BoardScene(
        Legend("beach/stone").Read("Hall", hall, new Cell(20, 0)) with { Rules = "World", Interior = true },
        Legend("beach/sand").Read("Beach", "K..c...\n...v...\n..t....") with { Rules = "World" }));

    private void Walk(BoardPiece piece, params Cell[] way)
    {
        foreach (var cell in way)
        {
            game.Tap(cell);
            game.Until(() => piece.Cell == cell);
            game.Wait(0.5);
        }
    }

    private static BoardLegend Legend(string ground) => new BoardLegend().Ground('.', ground).Object('K', "Leader")
        .Object('c', "Cave", To("Hall")).Object('e', "Exit", To("Beach")).Object('t', "Tunnel", To("Beach"))
        .Object('v', "Curtain", To("Hall")).Object('b', "Back", To("Beach"));

    private static Func<ObjectDefinition, ObjectDefinition> To(string board) =>
        definition => definition with { Settings = new MapProperties("", new Dictionary<string, string> { ["to"] = board }) };
}
