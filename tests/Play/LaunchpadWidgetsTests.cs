using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

public sealed class LaunchpadWidgetsTests
{
    [Fact]
    public void Animation_clip_events_reorder_and_flip_image_and_set_text()
    {
        using var game = new TestGame(AllContent.Install);
        var scene = game.Load(new LaunchpadWidgets());
        var coin = scene.All<Image>().Single(image => image.GameObject.Name == "place-coin");
        game.Wait(0.5);
        game.SavePicture("launchpad-widgets");
        Assert.Equal((1, 1), (coin.GameObject.SiblingIndex, coin.GameObject.Scale.X));
        game.Wait(1);
        Assert.Equal((0, -1), (coin.GameObject.SiblingIndex, coin.GameObject.Scale.X));
        Assert.Contains(scene.All<Label>(), label => label.Text == "behind");
        game.ExpectNoFailures();
    }
}
