using Pawnhollow.Backend;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// The names of a child's classes, each on a small label. Where they are too long for the room beside the child they end in dots, and of many
/// a finger brings the others.
/// </summary>
internal static class ClassTags
{
    private const float Gap = 10;
    private const float Side = 12;
    private const float High = 34;

    /// <summary>Where they scroll, one takes no more than this share of the room, so that a part of the next one is seen.</summary>
    private const float Longest = 0.7f;

    /// <param name="child">Whose classes they are.</param>
    /// <param name="most">So many of them share the room. Are there more, they scroll.</param>
    /// <param name="wide">The room for all of them in a wide window.</param>
    /// <param name="square">The same in a window that is about as wide as high.</param>
    /// <param name="upright">The same in an upright one.</param>
    public static Element Make(IProfile child, int most, float wide, float square, float upright)
    {
        var isLong = child.Groups.Count > most;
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
        if (!isLong) return tags;
        return new Group("All classes").Holding(new ScrollArea(tags, sideways: true, bar: false))
            .For(one => one.Sized(wide, High), one => one.Sized(square, High), one => one.Sized(upright, High));

        Label Fit(Label label, float room) => label.Sized(Math.Min(label.PreferredWidth, (isLong ? room * Longest : (room + Gap) / count - Gap) - 2 * Side), 28);
    }

    /// <summary>"On this computer" is said in the language of now, not in that in which the child was added.</summary>
    private static Label MakeName(GroupInfo one)
    {
        var label = new Label(one.Name, 22) { SmallestSize = 22, EndsInDots = true };
        return one.IsLocal() ? label.Localized("Pebblecap.Profiles.LocalClassLabel") : label;
    }
}
