using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class VersusTests
{
    [Fact]
    public void TwoTapsMakeAMoveAndTheRivalAnswers()
    {
        using var game = new TestGame(AllContent.Install);
        game.Load("Versus");
        game.Wait(3);
        var match = game.Game.Scenes.Active!.Find<MultiplayerController>()!;
        game.Tap(new Cell(4, 1));
        game.Tap(new Cell(4, 3));
        game.Until(() => match.Board!.AllGameMoves.Count == 2);
        Assert.Equal("e2e4", match.Board!.AllGameMoves[0].ToString());
        game.Save("versus-first-moves");
        game.ExpectNoFailures();
    }
}
