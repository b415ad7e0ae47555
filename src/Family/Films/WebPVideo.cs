using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>Plays an animated WebP file and its separate sound.</summary>
public sealed class WebPVideo(string address, WebPDecoder decoder, Sound? sound) : VideoPlayer(address)
{
    /// <summary>Margin of the background, larger than any display notch.</summary>
    private const float Beyond = 400;

    /// <summary>Background colour around the picture.</summary>
    private static readonly SKColor Dark = new(0x4a, 0x26, 0x38);

    private SKImage? picture;

    public override double Length => decoder.Length;

    protected override async Task Show()
    {
        decoder.Start();
        var playing = sound is null ? null : Game.Sounds.Play(sound);
        try
        {
            // On a slow computer the last frames are late, so wait for them too.
            while (Elapsed < Length || !decoder.HasEnded)
            {
                if (decoder.Take(Elapsed) is { } next)
                {
                    picture?.Dispose();
                    picture = next;
                }
                await Frame();
            }
        }
        finally
        {
            playing?.Stop();
        }
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        using var paint = new SKPaint { Color = Dark.WithAlpha((byte)(255 * opacity)) };
        canvas.DrawRect(SKRect.Inflate(box, Beyond, Beyond), paint);
        if (picture is null) return;
        paint.Color = SKColors.White.WithAlpha((byte)(255 * opacity));
        canvas.DrawImage(picture, box.AspectFit(new SKSize(picture.Width, picture.Height)), new SKSamplingOptions(SKFilterMode.Linear), paint);
    }

    protected override void OnDestroyed()
    {
        decoder.Dispose();
        picture?.Dispose();
        base.OnDestroyed();
    }
}
