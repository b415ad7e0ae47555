using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>The cultures that this system knows, by which locales can be named.</summary>
public static class CultureInfoUtils
{
    private static readonly CultureInfo[] Specific =
        [.. CultureInfo.GetCultures(CultureTypes.SpecificCultures).OrderBy(culture => culture.Name, StringComparer.Ordinal)];

    /// <summary>Languages of a region, such as "fr-CA".</summary>
    public static IReadOnlyList<string> AvailableSpecificCultureNames { get; } = [.. Specific.Select(culture => culture.Name)];

    /// <summary>Their names for people, in the same order.</summary>
    public static IReadOnlyList<string> AvailableSpecificCultureDisplayNames { get; } =
        [.. Specific.Select(culture => culture.DisplayName)];

    /// <summary>Languages alone, such as "fr".</summary>
    public static IReadOnlyList<string> AvailableNeutralCultureNames { get; } =
        [.. CultureInfo.GetCultures(CultureTypes.NeutralCultures).Select(culture => culture.Name)];
}
