using System.Text.RegularExpressions;

namespace Pawnhollow.Engine;

/// <summary>
/// Other colours for the same drawings, such as those of the night side. A file of lines with the colour of the drawing and
/// the one that takes its place, "#fffaee #cfcaf4".
/// </summary>
internal sealed partial class Palette
{
    private readonly Dictionary<string, string> colours = new(StringComparer.OrdinalIgnoreCase);

    public Palette(IEnumerable<string> lines)
    {
        foreach (var line in lines)
        {
            if (line.Length == 0) continue;
            var found = Colour().Matches(line);
            if (found.Count != 2) throw new FormatException($"\"{line}\" is no pair of colours such as \"#fffaee #cfcaf4\".");
            colours.Add(found[0].Value, found[1].Value);
        }
    }

    /// <summary>The text of a drawing in these colours.</summary>
    public string Apply(string drawing) => Colour().Replace(drawing, match => colours.GetValueOrDefault(match.Value, match.Value));

    [GeneratedRegex("#[0-9a-fA-F]{6}\\b")]
    private static partial Regex Colour();
}
