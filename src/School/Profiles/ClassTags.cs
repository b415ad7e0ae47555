using Pawnhollow.Backend;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Creates a row of labels with the names of a profile's classes. Names that are too long end in dots; if there are many classes, the row
/// scrolls.
/// </summary>
internal static class ClassTags
{
    private const float Gap = 10;
    private const float Side = 12;
    private const float High = 34;

    /// <summary>Maximum width of a label in a scrolling row, as a share of the row, so that a part of the next label is visible.</summary>
    private const float MaxShare = 0.7f;

    /// <param name="child">The profile.</param>
    /// <param name="most">Number of classes that fit. If there are more, the row scrolls.</param>
    /// <param name="wide">Available width in a wide window.</param>
    /// <param name="square">Available width in a window that is about as wide as high.</param>
    /// <param name="upright">Available width in a portrait window.</param>
    public static Element Make(IProfile child, int most, float wide, float square, float upright)
    {
        var isScrolling = child.Groups.Count > most;
        var (tags, count) = (new Row(Gap, "Classes"), child.Groups.Count);
        foreach (var one in child.Groups)
        {
            tags.Add(new Row(0, "class " + one.Name)
            {
                new Image("label") { IsFree = true, Tint = new SkiaSharp.SKColor(0xf4, 0xe2, 0xc8) }.Fill(),
                MakeName(one).For(
                    label => Fit(label, wide), label => Fit(label, square), label => Fit(label, upright)),
            }.Padded(Side, 3));
        }
        if (!isScrolling) return tags;
        return new Group("All classes").Holding(new ScrollArea(tags, sideways: true))
            .For(one => one.Sized(wide, High), one => one.Sized(square, High), one => one.Sized(upright, High));

        Label Fit(Label label, float room) =>
            label.Sized(Math.Min(label.PreferredWidth, (isScrolling ? room * MaxShare : (room + Gap) / count - Gap) - 2 * Side), 28);
    }

    /// <summary>
    /// Creates a label. The pseudo class of local profiles is shown in the current language, not in that in which it was stored.
    /// </summary>
    private static Label MakeName(GroupInfo one)
    {
        var label = new Label(one.Name, 22) { SmallestSize = 22, UsesEllipsis = true };
        return one.IsLocal() ? label.Localized("Pebblecap.Profiles.LocalClassLabel") : label;
    }
}
