using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

public sealed class ViewTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void SpinnerView_stays_visible_until_last_caller_hides_it()
    {
        var view = game.Add(new SpinnerView { InvisibleOnStart = true });
        game.Step();
        Assert.False(view.Visible);
        game.RunOnMainThread(() =>
        {
            view.SetVisible(true, this);
            view.SetVisible(true, game);
            view.SetVisible(true, this);
            view.SetVisible(false, this);
        });
        Assert.True(view.Visible);
        game.RunOnMainThread(() => view.SetVisible(false, game));
        Assert.False(view.Visible);
    }
}
