using System.Globalization;
using System.Text.RegularExpressions;

namespace Pawnhollow.Core;

/// <summary>Removes private data from problem reports, such as the names of children or the code for joining a class.</summary>
public static partial class Redaction
{
    /// <summary>
    /// Removes private members from stored JSON, even from records that are nested in it as escaped texts, or if the text is cut off in the
    /// middle of a name.
    /// </summary>
    public static string Redact(string stored) => Members.Replace(stored, "${start}");

    /// <summary>
    /// Removes the names of children from the name of a computer. Many computers are named after a child, in capitals and without accents.
    /// </summary>
    public static string Redact(IEnumerable<string> names, string computer)
    {
        foreach (var name in names.SelectMany(name => name.Split(' ', '-')).Where(name => name.Length > 1))
        {
            while (Find(computer, name, out var length) is >= 0 and var at && length > 0) computer = $"{computer[..at]}…{computer[(at + length)..]}";
        }
        return computer;

        static int Find(string text, string name, out int length) => CultureInfo.InvariantCulture.CompareInfo.IndexOf(
            text, name, CompareOptions.IgnoreCase | CompareOptions.IgnoreNonSpace, out length);
    }

    /// <summary>Matches the private members of stored records by their names.</summary>
    [GeneratedRegex("""
        (?<start>(?<!\\)(?<depth>\\*)"
            (?:nickname|newNickname|email|birthday|identifier|code)
            \k<depth>"\s*:\s*(?:\[|\k<depth>"(?<text>)))
        (?(text)
            .*?(?:(?<!\\)(?:\k<depth>\k<depth>\\\\)*(?=\k<depth>")|\z)
            |[^]]*)
        """, RegexOptions.IgnorePatternWhitespace | RegexOptions.Singleline | RegexOptions.CultureInvariant)]
    private static partial Regex Members { get; }
}
