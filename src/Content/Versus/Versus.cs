using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Whole matches of chess: against one of the rivals, or against a friend on the same screen.</summary>
public sealed class Versus : SceneTemplate
{
    private const string Board = """
        ........
        ........
        ........
        ........
        ........
        ........
        ........
        ........
        """;

    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load([.. BoardMarkers.Pictures]);

    public override void Install(Container services)
    {
        services.Bind(new MultiplayerController());
        services.Bind(new MultiplayerBoard());
        services.Bind(new PromotionController());
        services.Bind(BoardMarkers.Match);
    }

    public override void Build(Scene scene)
    {
        var services = scene.Services;
        scene.Add(new Thing("Camera", new Camera()) { Position = new Vector2(4, 3.75f) });
        var plan = new BoardLegend().Ground('.', "meadow/grass").Read("Match", Board) with
        {
            Edge = BoardEdge.Front,
            NegativeGround = true,
        };
        foreach (var board in BoardBuilder.Build(scene.Game.Content, plan))
        {
            board.Add(services.Get<MultiplayerBoard>());
            board.Add(new Thing("Last move", new BoardCellHighlighter(), new LastMoveHighlightController()));
            scene.Add(board);
        }
        scene.Add(new Thing("Match", services.Get<MultiplayerController>(), new FirstMatch()));
        scene.Add(new Canvas("Versus") { services.Get<PromotionController>() });
    }

    private sealed class FirstMatch : Component
    {
        [Self] private readonly MultiplayerController match = null!;
        [Inject] private readonly MultiplayerBoard view = null!;

        protected override void Started()
        {
            match.MatchStarted += async board =>
            {
                view.RefreshView(board);
                await view.ShowPieces();
            };
            match.MoveMade += view.UpdateMove;
            var me = new HumanPlayerController();
            view.Thing.Add(new Thing("Child", me));
            var rival = ((Challenger)Game.Content.Get<Item>("rival-pawn")).PlayerController();
            view.Thing.Add(new Thing("Rival", rival));
            match.StartGame(me, rival);
        }
    }
}
