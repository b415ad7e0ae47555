using System.Text.RegularExpressions;

namespace Pawnhollow.Engine;

/// <summary>
/// Replaces colours of drawings, such as for the night side. Each line of its file has the original colour and its replacement: "#fffaee
/// #cfcaf4".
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
            if (found.Count != 2) throw new FormatException($"The palette line \"{line}\" is not a pair of colours such as \"#fffaee #cfcaf4\".");
            colours.Add(found[0].Value, found[1].Value);
        }
    }

    /// <summary>Returns the SVG text of a drawing with the colours replaced.</summary>
    public string Apply(string drawing) => Colour().Replace(drawing, match => colours.GetValueOrDefault(match.Value, match.Value));

    [GeneratedRegex("#[0-9a-fA-F]{6}\\b")]
    private static partial Regex Colour();
}
