using System.Globalization;
using System.Text.RegularExpressions;

namespace Pawnhollow.Framework;

/// <summary>Rules for new profile names. Existing names stay valid, even if they break these rules.</summary>
public static partial class NameValidator
{
    /// <summary>Counted in UTF-16 code units.</summary>
    public const int MaxLength = 20;

    /// <summary>Number of characters that are shown where there is no room for more.</summary>
    public const int ShortLength = 15;

    private const string Forbidden = @"\|!#$%&/()=?»«@£§€{}.-;'<>_,";

    /// <summary>Returns the key of the text that explains what is wrong with a name, or null if it is valid.</summary>
    /// <param name="name">The name that was typed.</param>
    /// <param name="others">Names of the other profiles.</param>
    public static string? ProblemOf(string name, IEnumerable<string> others) =>
        name.Length == 0 ? "NewProfile.NameMissing"
        : name.Length > MaxLength || name.AsSpan().IndexOfAny(Forbidden) >= 0 ? "please-use-only-letters-and-numbers"
        : others.Contains(name) ? "profile-already-exists"
        : null;

    /// <summary>
    /// Shortens a name to a number of characters and adds an ellipsis. It cuts only between characters as the reader sees them, since some,
    /// such as an emoji, consist of several code points. A number at the end stays, because it tells children of the same name apart.
    /// </summary>
    public static string Shorten(string name, int maxLength = ShortLength)
    {
        var text = new StringInfo(string.Join(' ', name.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)));
        if (text.LengthInTextElements <= maxLength) return text.String;
        var number = LastNumber().Match(text.String).Value;
        return text.SubstringByTextElements(0, Math.Max(1, maxLength - number.Length)) + "…" + number;
    }

    [GeneratedRegex(@" \d{1,2}$")]
    private static partial Regex LastNumber();
}
