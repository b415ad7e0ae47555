using System.Numerics;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Checks whether all texts on a sheet fit the image or button behind them, and whether hanging buttons have something to hang from.</summary>
internal static class TextOverflowCheck
{
    /// <summary>Allowed overflow, in canvas units. It stays within the frame of the image, so players don't notice it.</summary>
    private const float Tolerance = 3;

    /// <summary>Width of a card's golden rim, with the space that a text needs beside it.</summary>
    private const float CardRim = 12;

    /// <summary>Least distance between a text and a button or scroll bar beside it.</summary>
    private const float Gap = 6;

    /// <summary>Lists the texts below an object that don't fit, with the excess, and rows and buttons that overlap or extend over an edge.</summary>
    public static IEnumerable<string> FindMisfits(GameObject sheet, Game game)
    {
        foreach (var row in sheet.AllBelow<SettingsRow>())
        {
            // In a scrolling list, the visible area must be inside the background, not each row.
            Element own = row.GameObject.FindAbove<ScrollArea>() is { } window ? window : row;
            if (own.GameObject.FindAbove<Image>() is { } paper && !IsOn(own, paper))
                yield return $"the line {row.GameObject.Name} hangs over the edge of its paper";
        }
        var papers = sheet.AllBelow<Element>().Where(element => element is Image or Button or CardView && IsSeen(element)).ToArray();
        foreach (var button in papers.OfType<Button>().Where(button => !string.IsNullOrEmpty(button.Text)))
        {
            var place = papers.Where(paper => paper is Image && paper.GameObject.FindAbove<Button>() is null)
                .Select(paper => (Paper: paper, Place: Place(button, button.Size, paper)))
                .Where(one => Math.Abs(one.Place.MidX) < one.Paper.Size.X / 2 && Math.Abs(one.Place.MidY) < one.Paper.Size.Y / 2
                    && one.Paper.Size.Y > one.Place.Height)
                .OrderBy(one => one.Paper.Size.X * one.Paper.Size.Y).FirstOrDefault();
            if (place.Paper is not null && Math.Abs(place.Place.MidX) + (place.Place.Width - place.Paper.Size.X) / 2 is > Tolerance and var over)
                yield return $"the button \"{button.Text}\" hangs over the edge of {place.Paper.GameObject.Name} by {over:0}";
        }
        var obstacles = sheet.AllBelow<Element>()
            .Where(element => (element is Button || element is ScrollBar && element.GameObject.FindAbove<ScrollArea>()!.Range > 0)
            && IsSeen(element)).ToArray();
        foreach (var button in papers.OfType<Button>().Where(button => !string.IsNullOrEmpty(button.Text)))
        {
            foreach (var other in obstacles.Where(other => other != button && !IsBelow(other.GameObject, button.GameObject)))
            {
                var place = Place(button, button.Size, other);
                if (Math.Abs(place.MidX) < (place.Width + other.Size.X) / 2 - Tolerance && Math.Abs(place.MidY) < (place.Height + other.Size.Y) / 2 - Tolerance)
                    yield return $"the button \"{button.Text}\" covers {other.GameObject.Name}";
            }
        }
        var logo = sheet.AllBelow<Image>().FirstOrDefault(image => image.GameObject.Name == "name" && IsSeen(image));
        foreach (var vines in sheet.AllBelow<Image>().Where(image => image.GameObject.Name == "Vines" && IsSeen(image)))
        {
            var top = vines.ScreenPosition - new Vector2(0, vines.Height / 2 * vines.Canvas!.PixelsPerUnit);
            if (top.Y > 0 && (logo is null || !Contains(logo, top)))
                yield return $"the vines of a button begin {top.Y:0} below the upper edge, and not behind the logo";
        }
        foreach (var label in sheet.AllBelow<Label>().Where(label => label.Text.Length > 0 && IsSeen(label)))
        {
            // A name that is too long scrolls inside a clipped area.
            if (label.GameObject.Parent?.Find<Element>() is { Clips: true }) continue;
            var words = Measure(label);
            var size = game.Display.Size;
            var middle = label.ScreenPosition;
            // Texts that are scrolled out of view are not checked.
            if (middle.X < 0 || middle.Y < 0 || middle.X > size.Width || middle.Y > size.Height) continue;
            foreach (var obstacle in obstacles.Where(one => !IsBelow(label.GameObject, one.GameObject) && !IsBelow(one.GameObject, label.GameObject)))
            {
                var place = Place(label, words, obstacle);
                // A text whose middle is on a button belongs to it.
                if (Math.Abs(place.MidX) < obstacle.Size.X / 2 && Math.Abs(place.MidY) < obstacle.Size.Y / 2) continue;
                if (Math.Abs(place.MidX) < (place.Width + obstacle.Size.X) / 2 + Gap && Math.Abs(place.MidY) < (place.Height + obstacle.Size.Y) / 2)
                    yield return $"\"{label.Text}\" runs into {obstacle.GameObject.Name}";
            }
            var found = papers.Select(paper => (Paper: paper, Place: Place(label, words, paper)))
                .Where(one => Math.Abs(one.Place.MidX) < one.Paper.Size.X / 2 && Math.Abs(one.Place.MidY) < one.Paper.Size.Y / 2
                    && one.Paper.Size.X > one.Place.Width * 0.4f && one.Paper.Size.Y > one.Place.Height * 0.7f)
                .OrderBy(one => one.Paper.Size.X * one.Paper.Size.Y).FirstOrDefault();
            if (found.Paper is null) continue;
            var beyond = Math.Max(Math.Abs(found.Place.MidX) + (found.Place.Width - found.Paper.Size.X) / 2,
                Math.Abs(found.Place.MidY) + (found.Place.Height - found.Paper.Size.Y) / 2);
            if (found.Paper is CardView) beyond += CardRim;
            if (beyond > Tolerance) yield return $"\"{label.Text}\" sticks out of {found.Paper.GameObject.Name} by {beyond:0}";
        }
        foreach (var word in TextSizeCheck.FindUnreadable(sheet)) yield return word;
    }

    /// <summary>Whether the element and all its parents are visible.</summary>
    public static bool IsSeen(Element element)
    {
        for (var gameObject = element.GameObject; gameObject is not null; gameObject = gameObject.Parent)
        {
            if (!gameObject.Active || gameObject.Find<Element>() is { Opacity: < 0.1f }) return false;
        }
        return true;
    }

    private static bool Contains(Element element, Vector2 screenPosition)
    {
        var distance = Vector2.Abs(screenPosition - element.ScreenPosition) / element.Canvas!.PixelsPerUnit;
        return distance.X < element.Width / 2 && distance.Y < element.Height / 2;
    }

    private static bool IsBelow(GameObject gameObject, GameObject above)
    {
        var parent = gameObject.Parent;
        while (parent is not null && parent != above) parent = parent.Parent;
        return parent is not null;
    }

    private static bool IsOn(Element line, Image paper)
    {
        var middle = paper.FromScreen(line.ScreenPosition) - (new Vector2(0.5f) - paper.Pivot) * paper.Size;
        return Math.Abs(middle.X) + line.Size.X / 2 <= paper.Size.X / 2 && Math.Abs(middle.Y) + line.Size.Y / 2 <= paper.Size.Y / 2;
    }

    /// <summary>Size of the text in the label's own units.</summary>
    private static Vector2 Measure(Label label)
    {
        var (lines, size) = (label.LineCount, label.UsedSize);
        var wide = label.PreferredWidth * size / label.FontSize;
        return new Vector2(lines > 1 || label.IsCut ? Math.Min(wide, label.Size.X) : wide, lines * size);
    }

    /// <summary>Bounds of the text relative to the centre of its background, in the background's units.</summary>
    private static SkiaSharp.SKRect Place(Element label, Vector2 words, Element paper)
    {
        var aside = (label.Size.X - words.X) / 2 * ((label as Label)?.Align switch { TextAlign.Left => -1, TextAlign.Right => 1, _ => 0 });
        var point = label.ScreenPosition;
        var scale = UnitsPerPixel(paper, point) / UnitsPerPixel(label, point);
        var middle = paper.FromScreen(point) - (new Vector2(0.5f) - paper.Pivot) * paper.Size + new Vector2(aside * scale, 0);
        return SkiaSharp.SKRect.Create(middle.X - words.X * scale / 2, middle.Y - words.Y * scale / 2, words.X * scale, words.Y * scale);
    }

    private static float UnitsPerPixel(Element element, Vector2 point) =>
        (element.FromScreen(point + new Vector2(100, 0)) - element.FromScreen(point)).Length() / 100;
}
