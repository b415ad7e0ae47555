using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Pictures of what a child sees most, to be held beside the drawings: out/pictures/moment-*.png.</summary>
public sealed class TypicalMomentsTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Eight_typical_moments()
    {
        var scene = game.Load(nameof(FirstBoards));
        var king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        game.Wait(0.6);
        game.Save("moment-1-choose");
        game.Tap(new Cell(5, 2));
        game.Wait(0.2);
        game.Save("moment-2-step");
        game.Until(() => king.Cell == new Cell(5, 2));
        game.Wait(2.2);
        Assert.Equal((Mood.Angry, Mood.Afraid), (king.Mood, Standing(scene, 6, 2).Mood));
        game.Save("moment-3-threat");
        var prey = Standing(scene, 6, 2);
        game.Tap(new Cell(6, 2));
        game.Wait(0.62);
        game.Save("moment-4-capture");
        game.Until(() => !prey.IsAwake);
        game.Wait(1);
        game.Do(() => scene.Find<Board>()!.Controller!.Switcher.SwitchPiece("q"));
        game.Wait(0.8);
        game.Save("moment-5-queen");

        game.Load(nameof(FirstMap));
        game.Wait(0.6);
        game.Tap("map");
        game.Wait(1.2);
        game.Save("moment-6-map");

        var chapter = game.Load(nameof(BeachChapter));
        game.Wait(1);
        game.Save("moment-7-chapter");
        Assert.NotNull(chapter.Find<BoardPiecePlayer>());

        game.Load(nameof(GroundGallery));
        game.Tap("place");
        game.Wait(0.5);
        game.Save("moment-8-meadow");
        game.ExpectNoFailures();
    }

    private static BoardPiece Standing(Scene scene, int x, int y) => scene.Find<Board>()!.GetPieces(new Cell(x, y), true).Single();
}
