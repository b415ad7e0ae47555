using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>A bud under tracing paper, over all scenes: something takes its time, and the game rests.</summary>
public static class WaitingSign
{
    /// <summary>Before all that a scene shows, but behind the covers between two scenes.</summary>
    private const int InFront = 900;

    /// <summary>Whoever waits shows it by what this gives.</summary>
    public static SpinnerView AddTo(Game game)
    {
        var spinner = new SpinnerView { InvisibleOnStart = true };
        IDisposable? rest = null;
        spinner.VisibleChanged += view =>
        {
            rest?.Dispose();
            rest = view.Visible ? game.Clock.Rest() : null;
        };
        game.Scenes.Home.Add(new Canvas("Wait", InFront)
        {
            new Cover().Faded(0).With(spinner, new GroupViewAnimator { Duration = 0.2 })
                .Holding(new Flower(ring: 168, name: "wait") { IsBud = true }.At(Anchor.Middle)),
        });
        return spinner;
    }
}
