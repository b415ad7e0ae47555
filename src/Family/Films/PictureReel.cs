using System.Threading.Channels;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>
/// The pictures of an animated WebP file, from the first to the last. Another thread unrolls them, a few ahead of what is seen, so that no
/// frame of the game waits for them.
/// </summary>
public sealed class PictureReel : IDisposable
{
    private const int Ahead = 4;

    /// <summary>Of a picture, in pixels. A larger one could not be unrolled in time.</summary>
    private const long LargestPicture = 1920 * 1200;

    private readonly SKCodec codec;
    private readonly CancellationTokenSource end = new();
    private readonly Channel<(SKImage Picture, double From)> pictures = Channel.CreateBounded<(SKImage, double)>(Ahead);

    private PictureReel(SKCodec codec)
    {
        this.codec = codec;
        Length = codec.FrameInfo.Sum(frame => frame.Duration) / 1000.0;
    }

    /// <summary>In seconds.</summary>
    public double Length { get; }

    /// <summary>Whether all its pictures were taken. One that is broken never ends: <see cref="Take"/> says so.</summary>
    public bool HasEnded => pictures.Reader.Completion is { IsCompleted: true, IsFaulted: false };

    /// <summary>Fails when it is no film, and says why.</summary>
    public static PictureReel Open(byte[] file)
    {
        var codec = SKCodec.Create(new SKMemoryStream(file)) ?? throw new FormatException("It is no animated WebP file.");
        var (width, height) = (codec.Info.Width, codec.Info.Height);
        var reason = codec.EncodedFormat != SKEncodedImageFormat.Webp ? $"It is a {codec.EncodedFormat} file, and no animated WebP."
            : codec.FrameCount < 2 ? "It holds one picture only."
            : (long)width * height > LargestPicture ? $"Its pictures are too large: {width} x {height}."
            : null;
        if (reason is null) return new PictureReel(codec);
        codec.Dispose();
        throw new FormatException(reason);
    }

    /// <summary>Begins to unroll it, once.</summary>
    public void Start() => _ = Task.Run(Unroll);

    /// <summary>
    /// The newest picture that is due at a moment, in seconds; null when there is none since the last call. Fails where the file is broken.
    /// Dispose the picture when it has been seen.
    /// </summary>
    public SKImage? Take(double time)
    {
        SKImage? newest = null;
        while (pictures.Reader.TryPeek(out var next) && next.From <= time && pictures.Reader.TryRead(out next))
        {
            newest?.Dispose();
            newest = next.Picture;
        }
        if (pictures.Reader.Completion is { IsFaulted: true, Exception: var broken }) throw broken!.InnerException!;
        return newest;
    }

    public void Dispose()
    {
        end.Cancel();
        while (pictures.Reader.TryRead(out var unseen)) unseen.Picture.Dispose();
    }

    private async Task Unroll()
    {
        try
        {
            using var reel = codec;
            var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);
            using var canvas = new SKBitmap(info);
            var from = 0;
            foreach (var (number, frame) in codec.FrameInfo.Index())
            {
                // Most pictures hold only what is new in them.
                var result = codec.GetPixels(info, canvas.GetPixels(), new SKCodecOptions(number, frame.RequiredFrame < 0 ? -1 : number - 1));
                if (result != SKCodecResult.Success) throw new InvalidDataException($"Picture {number + 1} of {codec.FrameCount} is broken: {result}.");
                await pictures.Writer.WriteAsync((SKImage.FromPixelCopy(canvas.PeekPixels()), from / 1000.0), end.Token);
                from += frame.Duration;
            }
            pictures.Writer.Complete();
        }
        catch (Exception exception)
        {
            pictures.Writer.Complete(exception);
        }
    }
}
