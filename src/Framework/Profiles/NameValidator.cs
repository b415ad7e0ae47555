using System.Globalization;

namespace Pawnhollow.Framework;

/// <summary>
/// What a child can be called, when its name is typed now. Names that are here already hold for ever, whatever they are.
/// </summary>
public static class NameValidator
{
    /// <summary>In 16-bit units.</summary>
    public const int Longest = 20;

    /// <summary>So many signs of a name are shown where there is no room for more.</summary>
    public const int Shown = 15;

    private const string Forbidden = @"\|!#$%&/()=?»«@£§€{}.-;'<>_,";

    /// <summary>The key of the text that says what is wrong with a name; null when it can be used.</summary>
    /// <param name="name">What was typed.</param>
    /// <param name="others">The names of the other children.</param>
    public static string? ProblemOf(string name, IEnumerable<string> others) =>
        name.Length == 0 ? "name-missing"
        : name.Length > Longest || name.AsSpan().IndexOfAny(Forbidden) >= 0 ? "please-use-only-letters-and-numbers"
        : others.Contains(name) ? "profile-already-exists"
        : null;

    /// <summary>
    /// A name as it fits into a line, with three dots for what is left out. It is cut between whole signs, as they are seen: some are
    /// written as several.
    /// </summary>
    public static string Shorten(string name, int most = Shown)
    {
        var signs = new StringInfo(string.Join(' ', name.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)));
        return signs.LengthInTextElements <= most ? signs.String : signs.SubstringByTextElements(0, most) + "…";
    }
}
