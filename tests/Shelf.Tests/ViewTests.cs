namespace Pawnhollow.Tests;

public sealed class ViewTests : IDisposable
{
    private readonly TestGame game = new(game => game.Services.Bind<AudioSystem>());

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void WhatAViewChangesIsAsBeforeWhenItHasGone()
    {
        View there = new(), away = new() { InvisibleOnStart = true }, forced = new() { InvisibleOnStart = true };
        foreach (var one in new[] { there, away, forced }) game.Add(one);
        var view = new View { InvisibleOnStart = true };
        var touches = new TouchArea();
        var cover = new Veil();
        game.Add(new Canvas { cover, new Group("Map").With(touches, view, new ViewTouchHandler(), new ViewOverlay(cover), new ViewCompositor
        {
            Includes = [new(there), new(away)],
            Excludes = [new(forced, ViewCompositeMode.ForceState)],
        }) });
        game.Step(3);
        // Whoever begins unseen brings out nobody else.
        Assert.Equal((false, false), (touches.Enabled, forced.Visible));
        game.Do(() => view.SetVisible(true));
        game.Step(3);
        game.Do(() => view.SetVisible(true));
        game.Step(3);
        Assert.Equal((true, true, true, false), (touches.Enabled, there.Visible, away.Visible, forced.Visible));
        game.Do(() => cover.Thing.Get<TouchArea>().Click());
        game.Step(3);
        Assert.Equal((false, true, false, true), (touches.Enabled, there.Visible, away.Visible, forced.Visible));
    }
}
