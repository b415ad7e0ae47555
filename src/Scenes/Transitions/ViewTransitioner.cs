using Pawnhollow.Framework;

namespace Pawnhollow.Scenes;

/// <summary>Covers the screen with a view. It waits as long as it is told to, whatever the view takes.</summary>
public sealed class ViewTransitioner : MonoTransitioner
{
    [Child] private readonly View view = null!;

    public double IntroDuration { get; set; } = 0.3;

    public double OutroDuration { get; set; } = 0.3;

    public override async Task Intro(CancellationToken token = default)
    {
        // A view that has just been made stands still for its first frame.
        await Frame(token);
        view.SetVisible(true);
        await RealSeconds(IntroDuration, token);
    }

    /// <remarks>The view may put this object to sleep, so the wait belongs to the caller.</remarks>
    public override async Task Outro(CancellationToken token = default)
    {
        view.SetVisible(false);
        await RealSeconds(OutroDuration, token);
    }
}
