using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Adds rendering, sound and markers to the test boards.</summary>
internal sealed partial class BoardGame
{
    public override void Install(Container services)
    {
        BattleBanner.Install(services);
        BoardServices.Install(services);
    }

    public override void Build(Scene scene)
    {
        var battleViews = scene.Services.Get<BattleViewSystem>().GameObject;
        battleViews.Add(new GameObject("Battle view", new BattleView()));
        scene.Add(battleViews);
        foreach (var board in BoardBuilder.Build(scene.Game.Content, definition)) scene.Add(board);
    }

    private static void AddRules(Game game)
    {
        game.Services.Bind<AudioSystem>();
        Languages.Install(game);
        ChessPieceBodies.AddTo(game.Content);
        BoardRules.AddTo(game.Content);
    }

    private static BoardPieceItem MakePrize() => new() { IsPrize = true };
}
