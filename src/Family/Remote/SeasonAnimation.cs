using System.Diagnostics;
using System.Text;
using Newtonsoft.Json;
using SkiaSharp;
using SkiaSharp.Skottie;

namespace Pawnhollow.Family;

/// <summary>A Lottie animation that plays in a loop.</summary>
public sealed class SeasonAnimation : IDisposable
{
    /// <summary>Maximum size in bytes.</summary>
    private const int LargestFile = 2 << 20;

    /// <summary>Maximum time for drawing a frame, in milliseconds. Tested when the animation is loaded; a slower one is rejected.</summary>
    private const double MaxDrawTime = 8;

    /// <summary>Number of attempts to draw a frame within <see cref="MaxDrawTime"/>. After that, the animation is rejected.</summary>
    private const int SampleCount = 20;

    /// <summary>Above this many milliseconds, <see cref="QuickSampleCount"/> attempts are enough to reject the animation.</summary>
    private const double RejectionTime = 100;

    /// <summary>Number of attempts for a frame that takes longer than <see cref="RejectionTime"/>.</summary>
    private const int QuickSampleCount = 4;

    /// <summary>The animation is too slow after this many frames that took longer than <see cref="SlowFrameTime"/>.</summary>
    private const int MaxSlowFrames = 3;

    /// <summary>Drawing time of a frame that blocks the game noticeably, in milliseconds.</summary>
    private const double SlowFrameTime = 100;

    private static readonly SKRect TestArea = new(0, 0, 1280, 720);

    private readonly Animation animation;
    private int slowFrames;

    private SeasonAnimation(Animation animation) => this.animation = animation;

    /// <summary>Size of a frame, in the animation's own units.</summary>
    public SKSize Size => animation.Size;

    /// <summary>Duration in seconds.</summary>
    public double Length => animation.Duration.TotalSeconds;

    /// <summary>True if drawing has blocked the game several times, at moments that the test on loading did not cover.</summary>
    public bool IsTooSlow => slowFrames >= MaxSlowFrames;

    /// <summary>
    /// Parses an animation and tests its speed. Throws if it is invalid or too slow. Slow itself: call it on another thread.
    /// </summary>
    public static SeasonAnimation Read(byte[] file)
    {
        if (file.Length > LargestFile) throw new FormatException($"The animation has {file.Length} bytes, more than {LargestFile}.");
        // Draw only what was read here, so that everything drawn has been weighed.
        var known = KnownAnimation.Read(Encoding.UTF8.GetString(file));
        AnimationWeight.Check(known);
        var made = new SeasonAnimation(Animation.Parse(known.ToString(Formatting.None)) ?? throw new FormatException("The file is not a Lottie animation."));
        try
        {
            made.TestSpeed();
            return made;
        }
        catch
        {
            made.Dispose();
            throw;
        }
    }

    /// <summary>Draws the animation at a time in seconds.</summary>
    public void Draw(SKCanvas canvas, SKRect box, double time)
    {
        var start = Stopwatch.GetTimestamp();
        animation.SeekFrameTime(time % Length);
        animation.Render(canvas, box);
        if (Stopwatch.GetElapsedTime(start).TotalMilliseconds > SlowFrameTime) slowFrames++;
    }

    public void Dispose() => animation.Dispose();

    /// <summary>Draws sample frames offscreen and throws if one is too slow.</summary>
    private void TestSpeed()
    {
        if (!(Length > 0 && Size is { Width: > 0, Height: > 0 })) throw new FormatException("The animation has no duration or no size.");
        using var surface = SKSurface.Create(new SKImageInfo((int)TestArea.Width, (int)TestArea.Height));
        const int moments = 24;
        for (var i = 0; i < moments; i++)
        {
            // The fastest attempt counts, since the machine may have been busy during the others.
            var (tries, fastest) = (0, double.PositiveInfinity);
            do
            {
                if (tries == SampleCount || tries == QuickSampleCount && fastest > RejectionTime)
                    throw new FormatException($"Drawing the animation takes {fastest:0} ms, more than {MaxDrawTime}.");
                tries++;
                var start = Stopwatch.GetTimestamp();
                Draw(surface.Canvas, TestArea, Length * i / moments);
                fastest = Math.Min(fastest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
            while (fastest > MaxDrawTime);
        }
        slowFrames = 0;
    }
}
