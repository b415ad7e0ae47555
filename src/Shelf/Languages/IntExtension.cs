/*
 * Spells whole numbers out in four languages. ToWords picks a converter by exact culture name, so
 * "fr-CA" gets the unknown-culture text, not French. The converters index word arrays by number
 * and join the parts. English covers the whole int range, French 0 to 999, Norwegian and Finnish 0
 * to 100. Gender reaches only French and Norwegian, where it changes the word for one.
 */
using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Converts numbers to words.</summary>
public static class IntExtension
{
    /// <summary>
    /// Returned, not thrown, when a number is outside the French, Norwegian or Finnish range, so it
    /// can end up in displayed text.
    /// </summary>
    private const string Unknown = "UnknowDigit";

    private static readonly string[] English =
    [
        "zero", "one", "two", "three", "four", "five", "six", "seven", "eight", "nine", "ten", "eleven", "twelve", "thirteen", "fourteen",
        "fifteen", "sixteen", "seventeen", "eighteen", "nineteen",
    ];

    /// <summary>
    /// The index is the tens digit minus 2: 20 is at 0 and 90 at 7.
    /// </summary>
    private static readonly string[] EnglishTens = ["twenty", "thirty", "forty", "fifty", "sixty", "seventy", "eighty", "ninety"];

    private static readonly string[] French =
    [
        "zéro", "un", "deux", "trois", "quatre", "cinq", "six", "sept", "huit", "neuf", "dix", "onze", "douze", "treize", "quatorze",
        "quinze", "seize", "dix-sept", "dix-huit", "dix-neuf",
    ];

    /// <summary>
    /// Stops at 60, because 70 to 99 are built on the words for sixty and eighty.
    /// </summary>
    private static readonly string[] FrenchTens = ["vingt", "trente", "quarante", "cinquante", "soixante"];

    private static readonly string[] Norwegian =
    [
        "null", "en", "to", "tre", "fire", "fem", "seks", "syv", "åtte", "ni", "ti", "elleve", "tolv", "tretten", "fjorten", "femten",
        "seksten", "sytten", "atten", "nitten",
    ];

    private static readonly string[] NorwegianTens = ["tjue", "tretti", "førti", "femti", "seksti", "sytti", "åtti", "nitti"];

    private static readonly string[] Finnish =
        ["nolla", "yksi", "kaksi", "kolme", "neljä", "viisi", "kuusi", "seitsemän", "kahdeksan", "yhdeksän", "kymmenen"];

    /// <summary>Converts a number to words, in English by default.</summary>
    public static string ToWords(this int value, CultureInfo? culture = null, Gender gender = Gender.None) => culture?.Name switch
    {
        "fr-FR" => ToFrench(value, gender),
        "nb-NO" => ToNorwegian(value, gender),
        "fi-FI" => ToFinnish(value),
        "en-US" or null => ToEnglish(value),
        _ => $"Unknow CultureInfo ({value.ToString(CultureInfo.InvariantCulture)})",
    };

    /// <summary>Round hundreds, thousands and millions end with a space.</summary>
    private static string ToEnglish(long value)
    {
        if (value == 0) return English[0];
        // The parameter is a long so that int.MinValue can be negated without overflow.
        if (value < 0) return "minus " + ToEnglish(-value);
        var words = "";
        // Goes from the largest size down, as each step leaves only its remainder to the next. 342
        // gives "three hundred ", then the remaining 42 adds "and forty-two".
        foreach (var (size, name) in new[] { (1_000_000, "million"), (1000, "thousand"), (100, "hundred") })
        {
            if (value < size) continue;
            words += $"{ToEnglish(value / size)} {name} ";
            value %= size;
        }
        if (value == 0) return words;
        if (words.Length > 0) words += "and ";
        if (value < 20) return words + English[value];
        return words + EnglishTens[value / 10 - 2] + (value % 10 > 0 ? "-" + English[value % 10] : "");
    }

    private static string ToFrench(int value, Gender gender)
    {
        if (value is < 0 or > 999) return Unknown;
        if (value < 100) return ToFrenchBelow100(value, gender);
        // 100 is plain "cent", and only round hundreds from 200 take an s: 200 is "deux cents",
        // 201 "deux cent un".
        var hundreds = value >= 200 ? French[value / 100] + " cent" : "cent";
        if (value % 100 > 0) return $"{hundreds} {ToFrenchBelow100(value % 100, gender)}";
        return value >= 200 ? hundreds + "s" : hundreds;
    }

    private static string ToFrenchBelow100(int value, Gender gender)
    {
        var one = gender == Gender.Feminine ? "une" : French[1];
        // 1, 71, 80 and 81 must stand before the ranges that contain them. 76 is "soixante-" plus
        // French[16], and 95 is "quatre-vingt-" plus French[15].
        return value switch
        {
            1 => one,
            < 20 => French[value],
            71 => "soixante-et-onze",
            80 => "quatre-vingts",
            81 => "quatre-vingt-" + one,
            > 80 => "quatre-vingt-" + French[value - 80],
            > 70 => "soixante-" + French[value - 60],
            70 => "soixante-dix",
            _ => FrenchTens[value / 10 - 2] + (value % 10) switch { 0 => "", 1 => "-et-" + one, var unit => "-" + French[unit] },
        };
    }

    private static string ToNorwegian(int value, Gender gender)
    {
        if (value is < 0 or > 100) return Unknown;
        // Must precede the tens: 100 / 10 - 2 is 8, one past the end of NorwegianTens.
        if (value == 100) return "hundre";
        // The unit goes through this method again to keep the gender: 21 with Ett is "tjueett".
        if (value >= 20) return NorwegianTens[value / 10 - 2] + (value % 10 > 0 ? ToNorwegian(value % 10, gender) : "");
        return value == 1 && gender == Gender.Ett ? "ett" : Norwegian[value];
    }

    /// <summary>
    /// 10 falls through to the last arm because it has its own word. 13 is Finnish[3] plus
    /// "toista", and 25 is Finnish[2], "kymmentä" and Finnish[5].
    /// </summary>
    private static string ToFinnish(int value) => value switch
    {
        < 0 or > 100 => Unknown,
        100 => "sata",
        >= 20 => Finnish[value / 10] + "kymmentä" + (value % 10 > 0 ? Finnish[value % 10] : ""),
        > 10 => Finnish[value - 10] + "toista",
        _ => Finnish[value],
    };
}
