using System.Text;
using Newtonsoft.Json;
using SkiaSharp;
using SkiaSharp.Skottie;

namespace Pawnhollow.Shell;

/// <summary>A drawing that moves, from a file in the form of Lottie. It begins again when it has ended.</summary>
public sealed class SeasonAnimation : IDisposable
{
    private readonly Animation animation;

    private SeasonAnimation(Animation animation) => this.animation = animation;

    /// <summary>In its own units.</summary>
    public SKSize Size => animation.Size;

    /// <summary>In seconds.</summary>
    public double Length => animation.Duration.TotalSeconds;

    /// <summary>Fails when the file is none, or damaged. Takes a while: call it off the frame.</summary>
    public static SeasonAnimation Read(byte[] file)
    {
        var text = Encoding.UTF8.GetString(file);
        return new SeasonAnimation(Animation.Parse(text) ?? throw new FormatException("It is no animation."));
    }

    /// <summary>Draws it as it is after so many seconds.</summary>
    public void Draw(SKCanvas canvas, SKRect box, double time)
    {
        animation.SeekFrameTime(time % Length);
        animation.Render(canvas, box);
    }

    public void Dispose() => animation.Dispose();
}
