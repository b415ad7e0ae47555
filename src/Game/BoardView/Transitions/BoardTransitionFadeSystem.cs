using SkiaSharp;

namespace Pawnhollow;

/// <summary>Covers the whole screen while the player's piece changes boards.</summary>
public sealed class BoardTransitionFadeSystem : Component
{
    /// <summary>Sorting order of the cover: above everything else that is drawn over the boards.</summary>
    private const int Order = 100;

    private readonly DimLayer cover = new(name: "Fade");
    private Routine? fading;

    public BoardTransitionFadeSystem() => Canvas = new Canvas("Fade", Order) { cover };

    /// <summary>Whether a transition is running. No other one can start meanwhile.</summary>
    public bool IsBusy { get; internal set; }

    private Canvas Canvas { get; }

    public async Task HideScreen(SKColor colour, double duration)
    {
        cover.Colour = colour;
        Canvas.GameObject.Active = cover.Touchable = true;
        await FadeTo(1, duration);
    }

    /// <summary>Uncovers the screen. Touches reach the board as soon as the fade begins.</summary>
    public async Task ShowScreen(double duration)
    {
        cover.Touchable = false;
        if (await FadeTo(0, duration)) Canvas.GameObject.Active = false;
    }

    protected override void OnCreated()
    {
        cover.Opacity = 0;
        Canvas.GameObject.Active = false;
        GameObject.Add(Canvas.GameObject);
    }

    /// <summary>Returns false if another fade has replaced this one, so that the cover is still needed.</summary>
    private Task<bool> FadeTo(float opacity, double duration)
    {
        fading?.Stop();
        var before = cover.Opacity;
        fading = Run(async () => await Tween(duration, Ease.QuadOut, t => cover.Opacity = float.Lerp(before, opacity, t)));
        return fading.Completed();
    }
}
