using Pawnhollow.Framework;

namespace Pawnhollow.Scenes;

/// <summary>Covers the screen with a view. Waits for the durations set here, not for the view's animation.</summary>
public sealed class ViewTransitioner : MonoTransitioner
{
    [Child] private readonly View view = null!;

    public double IntroDuration { get; set; } = 0.3;

    public double OutroDuration { get; set; } = 0.3;

    public override async Task Intro(CancellationToken token = default)
    {
        // A new view does not animate in its first frame.
        await Frame(token);
        view.SetVisible(true);
        await RealSeconds(IntroDuration, token);
    }

    /// <remarks>Hiding the view may deactivate this object and stop its routines. So the wait runs in the caller's routine.</remarks>
    public override async Task Outro(CancellationToken token = default)
    {
        view.SetVisible(false);
        await RealSeconds(OutroDuration, token);
    }
}
