using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Lists the cultures of this system, which can be used to name locales.</summary>
public static class CultureInfoUtils
{
    private static readonly CultureInfo[] Specific =
        [.. CultureInfo.GetCultures(CultureTypes.SpecificCultures).OrderBy(culture => culture.Name, StringComparer.Ordinal)];

    /// <summary>Names of cultures with a region, such as "fr-CA".</summary>
    public static IReadOnlyList<string> AvailableSpecificCultureNames { get; } = [.. Specific.Select(culture => culture.Name)];

    /// <summary>Display names of the specific cultures, in the same order.</summary>
    public static IReadOnlyList<string> AvailableSpecificCultureDisplayNames { get; } =
        [.. Specific.Select(culture => culture.DisplayName)];

    /// <summary>Names of cultures without a region, such as "fr".</summary>
    public static IReadOnlyList<string> AvailableNeutralCultureNames { get; } =
        [.. CultureInfo.GetCultures(CultureTypes.NeutralCultures).Select(culture => culture.Name)];
}
