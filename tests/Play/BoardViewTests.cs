using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

public sealed class BoardViewTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void ABoardFromSomeLinesOfTextIsSeenAndPlayed()
    {
        var scene = game.Load(nameof(FirstBoards));
        game.Wait(0.5);
        game.Save("first-board");
        var king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        game.Tap(new Cell(3, 3));
        game.Wait(0.25);
        game.Save("first-board-walk");
        game.Until(() => king.Cell == new Cell(3, 3));
        game.Wait(1);
        game.Save("first-board-there");
        game.ExpectNoFailures();
    }
}
