using System.Text;
using SkiaSharp;
using SkiaSharp.Skottie;

namespace Pawnhollow.Family;

/// <summary>A Lottie animation that plays in a loop.</summary>
public sealed class SeasonAnimation : IDisposable
{
    /// <summary>Maximum size in bytes. Usual animations have less than a tenth of it.</summary>
    private const int LargestFile = 2 << 20;

    /// <summary>Maximum width and height, in the animation's own units.</summary>
    private const float LargestSide = 4096;

    private readonly Animation animation;

    private SeasonAnimation(Animation animation) => this.animation = animation;

    /// <summary>Size of a frame, in the animation's own units.</summary>
    public SKSize Size => animation.Size;

    /// <summary>Duration in seconds.</summary>
    public double Length => animation.Duration.TotalSeconds;

    /// <summary>Parses an animation. Throws if it is invalid or too large.</summary>
    public static SeasonAnimation Read(byte[] file)
    {
        if (file.Length > LargestFile) throw new FormatException($"The animation has {file.Length} bytes, more than {LargestFile}.");
        var made = new SeasonAnimation(Animation.Parse(Encoding.UTF8.GetString(file)) ?? throw new FormatException("The file is not a Lottie animation."));
        if (made is { Length: > 0, Size: { Width: > 0 and <= LargestSide, Height: > 0 and <= LargestSide } }) return made;
        made.Dispose();
        throw new FormatException($"The animation has no duration, or its size is not between 0 and {LargestSide}.");
    }

    /// <summary>Draws the animation at a time in seconds.</summary>
    public void Draw(SKCanvas canvas, SKRect box, double time)
    {
        animation.SeekFrameTime(time % Length);
        animation.Render(canvas, box);
    }

    public void Dispose() => animation.Dispose();
}
