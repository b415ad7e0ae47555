using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A picture in its original size, unless a size is set. Its shadow is drawn outside of the element's bounds.</summary>
public sealed class Image : Element
{
    private readonly string? wanted;

    /// <summary>Shows a picture by name, such as "interface/kit#panel". Names without a folder are searched in the skin.</summary>
    public Image(string picture, string? name = null) : base(name ?? picture[(picture.LastIndexOfAny(['#', '/']) + 1)..]) =>
        wanted = picture;

    public Image(Picture? picture = null, string? name = null) : base(name) => Picture = picture;

    /// <summary>The picture; null draws nothing.</summary>
    public Picture? Picture
    {
        get => field ??= wanted is null ? null : Game.Theme[wanted];
        set
        {
            field = value;
            InvalidateLayout();
        }
    }

    /// <summary>Colour that is multiplied with the picture.</summary>
    public SKColor Tint { get; set; } = SKColors.White;

    /// <summary>Visible part of the picture, 0 to 1, such as for progress bars.</summary>
    public float Filled { get; set; } = 1;

    public FillFrom FillFrom { get; set; }

    /// <summary>Keeps the aspect ratio when the picture is scaled to the element's bounds.</summary>
    public bool KeepsShape { get; set; }

    protected internal override SKRect DrawBounds => Picture?.Covers(Box) ?? Box;

    protected override Vector2 Measure(float? width) =>
        Picture is { } picture ? new Vector2(picture.Box.Width, picture.Box.Height) : Vector2.Zero;

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (Picture is not { } picture || Filled <= 0) return;
        if (KeepsShape) box = box.AspectFit(picture.Box.Size);
        if (Filled < 1)
        {
            if (canvas is DisplayList displayList) displayList.StateHash = HashCode.Combine(displayList.StateHash, Filled, FillFrom);
            Clip(canvas, picture.Covers(box));
        }
        picture.Draw(canvas, box, Tint, opacity);
    }

    private void Clip(SKCanvas canvas, SKRect all)
    {
        if (FillFrom == FillFrom.Round)
        {
            using var path = new SKPathBuilder();
            all.Inflate(all.Width, all.Height);
            path.MoveTo(all.MidX, all.MidY);
            path.ArcTo(all, -90, 360 * Filled, false);
            path.Close();
            using var part = path.Detach();
            canvas.ClipPath(part, antialias: true);
            return;
        }
        canvas.ClipRect(FillFrom == FillFrom.Left
            ? all with { Right = all.Left + all.Width * Filled }
            : all with { Top = all.Bottom - all.Height * Filled }, antialias: true);
    }
}
