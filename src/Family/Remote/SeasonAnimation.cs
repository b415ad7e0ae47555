using System.Diagnostics;
using System.Text;
using Newtonsoft.Json;
using SkiaSharp;
using SkiaSharp.Skottie;

namespace Pawnhollow.Family;

/// <summary>A drawing that moves, from a file in the form of Lottie. It begins again when it has ended.</summary>
public sealed class SeasonAnimation : IDisposable
{
    /// <summary>In bytes.</summary>
    private const int LargestFile = 2 << 20;

    /// <summary>The longest time that drawing it may take from a frame, in milliseconds.</summary>
    private const double Timeout = 8;
    private const int Tries = 20;

    /// <summary>After a few tries it is clear that an even slower one will never be fast enough.</summary>
    private const double Hopeless = 100;
    private const int FewTries = 4;

    /// <summary>How often a frame may wait for it all the same, and from how many milliseconds on it does.</summary>
    private const int MaxWaits = 3;
    private const double Wait = 100;

    private static readonly SKRect Rehearsal = new(0, 0, 1280, 720);

    private readonly Animation animation;
    private int waits;

    private SeasonAnimation(Animation animation) => this.animation = animation;

    /// <summary>In its own units.</summary>
    public SKSize Size => animation.Size;

    /// <summary>In seconds.</summary>
    public double Length => animation.Duration.TotalSeconds;

    /// <summary>Whether it has held up the game again and again, at moments that were not tried before.</summary>
    public bool IsTooSlow => waits >= MaxWaits;

    /// <summary>Fails when it is no animation, or one that would hold up the game. Takes its time, so call it on another thread.</summary>
    public static SeasonAnimation Read(byte[] file)
    {
        if (file.Length > LargestFile) throw new FormatException($"The animation has {file.Length} bytes, more than {LargestFile}.");
        // It is written anew, so that nothing is drawn that was not weighed.
        var known = KnownAnimation.Read(Encoding.UTF8.GetString(file));
        AnimationWeight.Check(known);
        var made = new SeasonAnimation(Animation.Parse(known.ToString(Formatting.None)) ?? throw new FormatException("It is no Lottie animation."));
        try
        {
            made.Rehearse();
            return made;
        }
        catch
        {
            made.Dispose();
            throw;
        }
    }

    /// <summary>Draws it as it is after so many seconds.</summary>
    public void Draw(SKCanvas canvas, SKRect box, double time)
    {
        var start = Stopwatch.GetTimestamp();
        animation.SeekFrameTime(time % Length);
        animation.Render(canvas, box);
        if (Stopwatch.GetElapsedTime(start).TotalMilliseconds > Wait) waits++;
    }

    public void Dispose() => animation.Dispose();

    /// <summary>What is too slow here would be so in each frame.</summary>
    private void Rehearse()
    {
        if (!(Length > 0 && Size is { Width: > 0, Height: > 0 })) throw new FormatException("The animation has no length, or no size.");
        using var surface = SKSurface.Create(new SKImageInfo((int)Rehearsal.Width, (int)Rehearsal.Height));
        const int moments = 24;
        for (var i = 0; i < moments; i++)
        {
            // The fastest try tells, since the machine may just have had something else to do.
            var (tries, fastest) = (0, double.PositiveInfinity);
            do
            {
                if (tries == Tries || tries == FewTries && fastest > Hopeless)
                    throw new FormatException($"Drawing the animation takes {fastest:0} ms, more than {Timeout}.");
                tries++;
                var start = Stopwatch.GetTimestamp();
                Draw(surface.Canvas, Rehearsal, Length * i / moments);
                fastest = Math.Min(fastest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
            while (fastest > Timeout);
        }
        waits = 0;
    }
}
