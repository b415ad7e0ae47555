using SkiaSharp;

namespace Pawnhollow;

/// <summary>Covers the whole screen while the child's piece changes boards.</summary>
public sealed class BoardTransitionFadeSystem : Component
{
    /// <summary>Above everything that lies over the boards.</summary>
    private const int Order = 100;

    private readonly DimLayer cover = new(name: "Fade");
    private Routine? fading;

    public BoardTransitionFadeSystem() => Canvas = new Canvas("Fade", Order) { cover };

    /// <summary>Whether a piece is on its way. No other one can set off meanwhile.</summary>
    public bool IsBusy { get; internal set; }

    private Canvas Canvas { get; }

    public async Task HideScreen(SKColor colour, double duration)
    {
        cover.Colour = colour;
        Canvas.GameObject.Active = cover.Touchable = true;
        await FadeTo(1, duration);
    }

    /// <summary>As soon as one sees the board, one can play on it.</summary>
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

    /// <summary>False when a piece has set off again meanwhile, which needs the cover.</summary>
    private Task<bool> FadeTo(float opacity, double duration)
    {
        fading?.Stop();
        var before = cover.Opacity;
        fading = Run(async () => await Tween(duration, Ease.QuadOut, t => cover.Opacity = float.Lerp(before, opacity, t)));
        return fading.Completed();
    }
}
