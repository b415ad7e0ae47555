using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>A page of paper that is turned between two scenes. While it covers everything, the one becomes the other.</summary>
internal sealed class TurnedPage : Element
{
    /// <summary>From its first edge in view to its last, in seconds.</summary>
    public const double FlightTime = 0.36;

    /// <summary>How far its edges lean.</summary>
    private const float Slant = 90;

    private const float ShadowWidth = 16;
    private const float High = 3000;

    private static readonly SKColor Shadow = new(0x7a, 0x35, 0x30, 0x48);

    public TurnedPage() : base("Page") => Thing.Active = false;

    /// <param name="width">Of all that it has to cover.</param>
    public async Task Fly(float width)
    {
        var whole = width + 2 * Slant + 160;
        this.Sized(whole, High).At(Anchor.Middle);
        Thing.Active = true;
        Game.Sounds.Play("page");
        // It comes and goes fast, and lingers where it hides the change.
        await RealTween(FlightTime, Ease.Linear, t => Shift = new Vector2(MathF.Pow(1 - 2 * t, 3) * whole, 0));
        Thing.Active = false;
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Shadow };
        Fill(ShadowWidth);
        paint.Color = InterfaceColours.Cream;
        Fill(0);

        void Fill(float more)
        {
            using var line = new SKPathBuilder();
            line.MoveTo(box.Left + Slant - more, box.Top);
            line.LineTo(box.Right + more, box.Top);
            line.LineTo(box.Right - Slant + more, box.Bottom);
            line.LineTo(box.Left - more, box.Bottom);
            line.Close();
            using var path = line.Detach();
            canvas.DrawPath(path, paint);
        }
    }
}
