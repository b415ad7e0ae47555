using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Measures the contrast between texts and their background.</summary>
internal static class Contrast
{
    /// <summary>Minimum contrast ratio of normal text.</summary>
    private const double MinContrast = 4.5;

    /// <summary>Minimum contrast ratio of text from <see cref="LargeSize"/> on, which is also bold.</summary>
    private const double MinLargeContrast = 3;
    private const float LargeSize = 24;

    /// <summary>Allows for colours that are rounded to whole numbers.</summary>
    private const double Tolerance = 0.05;

    /// <summary>Distance between the sampled pixels.</summary>
    private const int Stride = 3;

    /// <summary>Minimum opacity of texts to check. Texts that are disabled or fading need not be readable.</summary>
    private const float MinOpacity = 0.9f;

    /// <summary>Lists the texts below an object whose contrast is too low, with its value.</summary>
    public static IEnumerable<string> FindLowContrast(IEnumerable<GameObject> roots, Game game)
    {
        Label[] labels = [.. roots.SelectMany(root => root.AllBelow<Label>()).Where(label => label.Text.Trim().Length > 0 && IsToBeRead(label))];
        var before = labels.Select(label => label.Opacity).ToArray();
        foreach (var label in labels) label.Opacity = 0;
        using var behind = game.Display.Snapshot();
        for (var i = 0; i < labels.Length; i++) labels[i].Opacity = before[i];
        foreach (var label in labels)
        {
            var grounds = Below(label, behind).ToArray();
            if (grounds.Length == 0) continue;
            var (words, ground) = (Brightness(label.Colour) + 0.05, grounds.Average() + 0.05);
            var contrast = Math.Max(words, ground) / Math.Min(words, ground);
            var least = label.UsedSize < LargeSize ? MinContrast : MinLargeContrast;
            if (contrast < least - Tolerance) yield return $"\"{label.Text}\" stands out by {contrast:0.0} to 1 instead of {least}";
        }
    }

    /// <summary>Brightness of the background at sampled points behind a label.</summary>
    private static IEnumerable<double> Below(Label label, Snapshot behind)
    {
        var middle = label.ScreenPosition;
        var pixels = 100 / (label.FromScreen(middle + new Vector2(100, 0)) - label.FromScreen(middle)).Length();
        var wide = Math.Min(label.PreferredWidth * label.UsedSize / label.FontSize, label.Size.X) * pixels;
        var high = label.UsedSize * pixels * 0.8f;
        middle.X += (label.Size.X * pixels - wide) / 2 * (label.Align == TextAlign.Left ? -1 : label.Align == TextAlign.Right ? 1 : 0);
        for (var x = Math.Max(0, (int)(middle.X - wide / 2)); x < Math.Min(behind.Width, middle.X + wide / 2); x += Stride)
        {
            for (var y = Math.Max(0, (int)(middle.Y - high / 2)); y < Math.Min(behind.Height, middle.Y + high / 2); y += Stride)
                yield return Brightness(behind[x, y]);
        }
    }

    private static bool IsToBeRead(Element element)
    {
        for (var gameObject = element.GameObject; gameObject is not null; gameObject = gameObject.Parent)
        {
            if (!gameObject.Active || gameObject.Find<Element>() is { Locked: true } or { Opacity: < MinOpacity }) return false;
        }
        return true;
    }

    private static double Brightness(SKColor colour) => 0.2126 * Linear(colour.Red) + 0.7152 * Linear(colour.Green) + 0.0722 * Linear(colour.Blue);

    private static double Linear(byte channel)
    {
        var value = channel / 255.0;
        return value <= 0.04045 ? value / 12.92 : Math.Pow((value + 0.055) / 1.055, 2.4);
    }
}
