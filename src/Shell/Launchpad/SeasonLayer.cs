using SkiaSharp;

namespace Pawnhollow.Shell;

/// <summary>The moving background of the season, as wide as the window. Without a season it draws nothing.</summary>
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
        var size = animation.Size;
        var height = edge.Width * size.Height / size.Width;
        animation.Draw(canvas, SKRect.Create(edge.Left, edge.MidY - height / 2, edge.Width, height), Game.Clock.RealTime);
    }
}
