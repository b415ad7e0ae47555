using System.Threading.Channels;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>
/// Decodes the frames of an animated WebP file in order. Runs on another thread, a few frames ahead of playback, so that the game
/// never waits for it.
/// </summary>
public sealed class WebPDecoder : IDisposable
{
    private const int Ahead = 4;

    /// <summary>Maximum size of a frame, in pixels. Larger frames can't be decoded in time.</summary>
    private const long LargestPicture = 1920 * 1200;

    private readonly SKCodec codec;
    private readonly CancellationTokenSource end = new();
    private readonly Channel<(SKImage Picture, double From)> pictures = Channel.CreateBounded<(SKImage, double)>(Ahead);

    private WebPDecoder(SKCodec codec)
    {
        this.codec = codec;
        Length = codec.FrameInfo.Sum(frame => frame.Duration) / 1000.0;
    }

    /// <summary>Duration in seconds.</summary>
    public double Length { get; }

    /// <summary>Whether all frames were taken. Stays false if the file is broken; <see cref="Take"/> throws then.</summary>
    public bool HasEnded => pictures.Reader.Completion is { IsCompleted: true, IsFaulted: false };

    /// <summary>Opens a film. Throws a <see cref="FormatException"/> with the reason if the file is not supported.</summary>
    public static WebPDecoder Open(byte[] file)
    {
        var codec = SKCodec.Create(new SKMemoryStream(file)) ?? throw new FormatException("It is not an animated WebP file.");
        var (width, height) = (codec.Info.Width, codec.Info.Height);
        var reason = codec.EncodedFormat != SKEncodedImageFormat.Webp ? $"It is a {codec.EncodedFormat} file, not an animated WebP."
            : codec.FrameCount < 2 ? "It contains only one picture."
            : (long)width * height > LargestPicture ? $"Its pictures are too large: {width} x {height}."
            : null;
        if (reason is null) return new WebPDecoder(codec);
        codec.Dispose();
        throw new FormatException(reason);
    }

    /// <summary>Starts decoding. Call it only once.</summary>
    public void Start() => _ = Task.Run(Unroll);

    /// <summary>
    /// Returns the newest frame that is due at a time in seconds, or null if there is none since the last call. Throws if the file is
    /// broken. The caller disposes the frame.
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
                // Most frames contain only the changed pixels, so decode them over the previous frame.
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
