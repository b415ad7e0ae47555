using System.Numerics;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Looks whether all words on a screen are whole, and large enough for a child who has just learned to read.</summary>
internal static class TextSizeCheck
{
    /// <summary>The smallest letters that the game shows, in units of the canvas.</summary>
    private const float Smallest = 22;

    /// <summary>From one line to the next, in sizes of the letters.</summary>
    private const float LineHeight = 1.25f;

    /// <summary>Sizes are not quite what they were set to after scaling.</summary>
    private const float Tolerance = 0.1f;

    /// <summary>Names the words below an object that are cut off or too small.</summary>
    public static IEnumerable<string> FindUnreadable(GameObject sheet)
    {
        foreach (var label in sheet.AllBelow<Label>().Where(label => label.Text.Trim().Length > 0 && TextOverflowCheck.IsSeen(label)))
        {
            // A card is a picture as a whole: where there is less room it is smaller, with all that stands on it.
            var size = label.UsedSize * (label.GameObject.FindAbove<CardView>() is null ? ScaleOf(label) : 1);
            if (size < Smallest - Tolerance) yield return $"\"{label.Text}\" is written in {size:0.#} instead of {Smallest}";
            if (label.SmallestSize > 0 && IsTooLarge(label)) yield return $"\"{label.Text}\" has not enough room";
            var whole = label.GameObject.FindAbove<NameTag>()?.Text ?? label.Text;
            // Only names can be as long as any.
            if ((label.IsCut || whole != label.Text) && whole != SheetSamples.LongName) yield return $"\"{whole}\" is cut off";
        }
    }

    /// <summary>What shrinks to fit its place fits there in its smallest letters at least.</summary>
    private static bool IsTooLarge(Label label) => label.LineCount * label.UsedSize * LineHeight > label.Size.Y + 1
        || (label.LineCount == 1 && !label.IsCut && label.PreferredWidth * label.UsedSize / label.FontSize > label.Size.X + 1);

    /// <summary>How many units of the canvas one unit of an element takes.</summary>
    private static float ScaleOf(Element element)
    {
        var pixels = element.GameObject.FindAbove<Canvas>()!.PixelsPerUnit;
        var place = element.ScreenPosition;
        return 100 / (element.FromScreen(place + new Vector2(100 * pixels, 0)) - element.FromScreen(place)).Length();
    }
}
