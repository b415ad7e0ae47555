using SkiaSharp;

namespace Pawnhollow.Shell;

/// <summary>The moving background of the season, over the whole window. Without a season it draws nothing.</summary>
public sealed class SeasonLayer : Element
{
    [Inject] private readonly LaunchpadLook look = null!;

    public SeasonLayer() : base("Season")
    {
        this.Fill();
        Touchable = false;
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (look.Animation is not { } animation) return;
        var edge = canvas.LocalClipBounds;
        var whole = edge.AspectFill(animation.Size);
        animation.Draw(canvas, whole, Game.Clock.RealTime);
    }
}
