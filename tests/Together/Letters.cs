using System.Numerics;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Looks whether all words on a screen are whole, and large enough for a child who has just learned to read.</summary>
internal static class Letters
{
    /// <summary>The smallest letters that the game shows, in units of the canvas.</summary>
    private const float Smallest = 22;

    /// <summary>Sizes are not quite what they were set to after scaling.</summary>
    private const float Tolerance = 0.1f;

    /// <summary>Names the words below an object that are cut off or too small.</summary>
    public static IEnumerable<string> FindUnreadable(Thing sheet)
    {
        foreach (var label in sheet.AllBelow<Label>().Where(label => label.Text.Trim().Length > 0 && Papers.IsSeen(label)))
        {
            // A card is a picture as a whole: where there is less room it is smaller, with all that stands on it.
            if (label.Thing.FindAbove<CardView>() is not null) continue;
            var size = label.UsedSize * ScaleOf(label);
            if (size < Smallest - Tolerance) yield return $"\"{label.Text}\" is written in {size:0.#} instead of {Smallest}";
            var whole = label.Thing.FindAbove<NamePaper>()?.Text ?? label.Text;
            // Only names can be as long as any.
            if ((label.IsCut || whole != label.Text) && whole != SheetSamples.LongName) yield return $"\"{whole}\" is cut off";
        }
    }

    /// <summary>How many units of the canvas one unit of an element takes.</summary>
    private static float ScaleOf(Element element)
    {
        var pixels = element.Thing.FindAbove<Canvas>()!.PixelsPerUnit;
        var place = element.ScreenPosition;
        return 100 / (element.FromScreen(place + new Vector2(100 * pixels, 0)) - element.FromScreen(place)).Length();
    }
}
