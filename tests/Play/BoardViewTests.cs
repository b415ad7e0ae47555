using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

public sealed class BoardViewTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Board_from_text_definition_can_be_played()
    {
        var scene = game.Load(nameof(FirstBoards));
        game.Wait(0.5);
        game.SavePicture("first-board");
        var king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        game.Tap(new Cell(3, 3));
        game.Wait(0.25);
        game.SavePicture("first-board-walk");
        game.Until(() => king.Cell == new Cell(3, 3));
        game.Wait(1);
        game.SavePicture("first-board-there");
        game.ExpectNoFailures();
    }

    /// <summary>
    /// Moods are computed from the actual threats, so they also work for new kinds of creatures, such as the trap in this test.
    /// </summary>
    [Fact]
    public void Threatened_king_is_in_check_mood_and_attacker_angry()
    {
        var definition = new BoardLegend().Ground('.', "beach/sand").Object('K', "Leader").Object('n', "black n").Read("Den", "...\nK.n\n...");
        var scene = game.Load(new BoardScene(definition with { Rules = "World" }));
        var king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        var knight = scene.All<BoardPiece>().Single(piece => piece != king);
        game.Wait(2);
        Assert.Equal((Mood.Calm, Mood.Calm), (king.Mood, knight.Mood));
        game.RunOnMainThread(() => knight.GameObject.Add(new Trap()));
        game.Until(() => (king.Mood, knight.Mood) == (Mood.Check, Mood.Angry), 10);
        game.ExpectNoFailures();
    }

    private sealed class Trap : Component, IThreat
    {
        public bool Threatens(PieceArrival pieceArrival, Board board) => true;
    }
}
