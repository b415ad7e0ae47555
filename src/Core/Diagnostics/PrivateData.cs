using System.Globalization;
using System.Text.RegularExpressions;

namespace Pawnhollow.Core;

/// <summary>
/// What no report may hold, whoever writes it: by that a reader could tell whose children play here, and it does not help to mend the game. With a
/// code anybody could join a class.
/// </summary>
public static partial class PrivateData
{
    /// <summary>
    /// A stored text without it, also where records lie as texts in other records, each time with more backslashes before a quote. It may be torn,
    /// and end in the middle of a name.
    /// </summary>
    public static string LeaveOut(string stored) => Members.Replace(stored, "${start}");

    /// <summary>The name of a computer without those of children. Many are called after one, in capitals and without accents.</summary>
    public static string LeaveOut(IEnumerable<string> names, string computer)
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
    /// What stands under these names in any record. A school's name for a pupil was once stored as "name", and the last copy of a file may hold that
    /// for long.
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
