namespace Pawnhollow.Tests;

/// <summary>Builds the test boards with rules only, without rendering and sound.</summary>
internal sealed partial class BoardGame
{
    public override void Install(Container services)
    {
        services.Bind<PlayerPieceSystem>();
        services.Bind<BoardPieceEnemySystem>();
    }

    public override void Build(Scene scene)
    {
        foreach (var board in new BoardFactory(scene.Game.Content).Make(definition)) scene.Add(board);
    }

    private static void AddRules(Game game)
    {
        ChessPieces.AddTo(game.Content);
        game.Content.Add<RulesTemplate>("World", _ => new GameObject("Rules", new LeaderModeRules()));
        game.Content.Add<RulesTemplate>("Battle", _ => MakeBattle(isFinal: false));
        game.Content.Add<RulesTemplate>("Final battle", _ => MakeBattle(isFinal: true));
    }

    private static GameObject MakeBattle(bool isFinal)
    {
        var settings = new BattleSettings
        {
            BattleMovePawnUp = ChessRules.PawnUp,
            BattleMovePawnDown = ChessRules.PawnDown,
            ItemEnemies = "coin",
        };
        return new GameObject("Rules", new BattleRuler { Settings = settings, IsFinalBattle = isFinal }, new BattleOpponent());
    }

    private static FakeCollectible MakePrize() => new() { IsPrize = true };
}
