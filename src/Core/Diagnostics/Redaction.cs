using System.Globalization;
using System.Text.RegularExpressions;

namespace Pawnhollow.Core;

/// <summary>
/// Leaves out of a report what nobody who reads it may learn, such as whose children play here, or the code with which one joins a class.
/// </summary>
public static partial class Redaction
{
    /// <summary>
    /// A stored text without what is private. Records may lie in it as texts in other records, each time with more backslashes before a
    /// quote, and it may end in the middle of a name.
    /// </summary>
    public static string Redact(string stored) => Members.Replace(stored, "${start}");

    /// <summary>The name of a computer without those of children. Many are called after one, in capitals and without accents.</summary>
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

    /// <summary>
    /// Finds the private members of any stored record, by their names. A school's name for a pupil was once stored as "name", and the last
    /// copy of a file may hold that for long.
    /// </summary>
    [GeneratedRegex("""
        (?<start>(?<!\\)(?<depth>\\*)"
            (?:nickname|email|birthday|identifier|code|(?<=\\*"SchoolName\\*"\s*,\s*\\*")name)
            \k<depth>"\s*:\s*(?:\[|\k<depth>"(?<text>)))
        (?(text)
            .*?(?:(?<!\\)(?:\k<depth>\k<depth>\\\\)*(?=\k<depth>")|\z)
            |[^]]*)
        """, RegexOptions.IgnorePatternWhitespace | RegexOptions.Singleline | RegexOptions.CultureInvariant)]
    private static partial Regex Members { get; }
}
