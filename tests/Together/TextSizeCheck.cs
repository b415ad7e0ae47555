using System.Numerics;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Checks whether all texts on a screen are complete, and large enough for a child who has just learned to read.</summary>
internal static class TextSizeCheck
{
    /// <summary>The smallest font size of the game, in canvas units.</summary>
    private const float Smallest = 22;

    /// <summary>Distance between lines, relative to the font size.</summary>
    private const float LineHeight = 1.25f;

    /// <summary>Allows for rounding errors after scaling.</summary>
    private const float Tolerance = 0.1f;

    /// <summary>Lists the texts below an object that are cut off or too small.</summary>
    public static IEnumerable<string> FindUnreadable(GameObject sheet)
    {
        foreach (var label in sheet.AllBelow<Label>().Where(label => label.Text.Trim().Length > 0 && TextOverflowCheck.IsSeen(label)))
        {
            // A card is scaled as a whole when there is less room, including its texts.
            var size = label.UsedSize * (label.GameObject.FindAbove<CardView>() is null ? ScaleOf(label) : 1);
            if (size < Smallest - Tolerance) yield return $"\"{label.Text}\" is written in {size:0.#} instead of {Smallest}";
            if (label.SmallestSize > 0 && IsTooLarge(label)) yield return $"\"{label.Text}\" has not enough room";
            var whole = label.GameObject.FindAbove<NameTag>()?.Text ?? label.Text;
            // Only names may be too long, and the number that tells two of them apart must stay.
            var isNumbered = !label.IsCut && char.IsDigit(whole[^1]) && label.Text.EndsWith($"… {whole.Split(' ')[^1]}", StringComparison.Ordinal);
            if ((label.IsCut || whole != label.Text) && whole != SheetSamples.LongName && !isNumbered) yield return $"\"{whole}\" is cut off";
        }
    }

    /// <summary>Whether a text that shrinks to fit is too large even at its smallest size.</summary>
    private static bool IsTooLarge(Label label) => label.LineCount * label.UsedSize * LineHeight > label.Size.Y + 1
        || (label.LineCount == 1 && !label.IsCut && label.PreferredWidth * label.UsedSize / label.FontSize > label.Size.X + 1);

    /// <summary>Canvas units per unit of the element.</summary>
    private static float ScaleOf(Element element)
    {
        var pixels = element.GameObject.FindAbove<Canvas>()!.PixelsPerUnit;
        var place = element.ScreenPosition;
        return 100 / (element.FromScreen(place + new Vector2(100 * pixels, 0)) - element.FromScreen(place)).Length();
    }
}
