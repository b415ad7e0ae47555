using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>Animated background of the season, over the whole window. Draws nothing without a season.</summary>
public sealed class SeasonLayer : Element
{
    private const double FadeTime = 1.2;

    [Inject] private readonly LaunchpadLook look = null!;
    private SeasonAnimation? shown;
    private double since;

    public SeasonLayer() : base("Season")
    {
        this.Fill();
        Touchable = false;
    }

    /// <summary>False while an animation is shown: it changes by itself, so it must be repainted in every frame.</summary>
    protected override bool IsRecordable => look.Animation is null;

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (look.Animation is not { } animation) return;
        var time = Game.Clock.RealTime;
        if (shown != animation) (shown, since) = (animation, time);
        var edge = canvas.LocalClipBounds;
        var there = opacity * Math.Min(1, (time - since) / FadeTime);
        using var paint = there < 1 ? new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * there)) } : null;
        if (paint is not null) canvas.SaveLayer(edge, paint);
        animation.Draw(canvas, edge.AspectFill(animation.Size), time);
        if (paint is not null) canvas.Restore();
    }
}
