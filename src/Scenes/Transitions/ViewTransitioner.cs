using Pawnhollow.Framework;

namespace Pawnhollow.Scenes;

/// <summary>Covers the screen with a view. It waits as long as it is told to, whatever the view takes.</summary>
public sealed class ViewTransitioner : MonoTransitioner
{
    [Child] private readonly View view = null!;

    public double IntroDuration { get; set; } = 0.3;

    public double OutroDuration { get; set; } = 0.3;

    public override Task Intro(CancellationToken token = default) => Run(async () =>
    {
        // A view that has just been made stands still for its first frame.
        await Frame();
        view.SetVisible(true);
        await RealSeconds(IntroDuration);
    }).AsTask();

    public override Task Outro(CancellationToken token = default) => Run(async () =>
    {
        view.SetVisible(false);
        await RealSeconds(OutroDuration);
    }).AsTask();
}
