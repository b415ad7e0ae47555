using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

public sealed class PlayWidgetsTests
{
    [Fact]
    public void PlayWidgets_buttons_act_on_their_widgets()
    {
        using var game = new TestGame(AllContent.Install, AllGalleries.Install);
        var scene = game.Load(new PlayWidgets());
        game.Wait(1);
        game.SavePicture("play-widgets-1");
        game.Tap("seat king");
        game.Tap("hints");
        game.Tap("see through");
        game.Tap("layer right");
        game.Tap("layer right");
        game.Wait(0.5);
        game.SavePicture("play-widgets-2");
        Assert.False(scene.Find<ChessPieceMenuView>()!.GetChessPieceView("k")!.GameObject.Active);
        Assert.True(scene.Find<Shelf.LeaderHints>()!.HintsActivated);
        Assert.Equal(0.4f, scene.Find<BoardRenderer>()!.Alpha);
        var menu = scene.Find<Shelf.MultiplayerMenuView>()!;
        var (hasBegun, isLeft) = (false, false);
        menu.GameStarted += () => hasBegun = true;
        menu.Cancelled += () => isLeft = true;
        game.Tap("layer match");
        for (var i = 0; i < 3; i++) game.Tap("layer left");
        Assert.Equal((0, true, true), (menu.CurrentViewIndex, hasBegun, isLeft));
        game.ExpectNoFailures();
    }
}
