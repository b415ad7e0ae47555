/*
 * Lets callers name a locale by culture name or CultureInfo where LocaleManager takes a Glocale.
 * The setters that need a Glocale resolve it through the private Get overloads, which throw if
 * there is none, so the manager's setter is not reached with a missing locale.
 */
using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Selects languages by the name of a culture.</summary>
public static class LocaleManagerExtensions
{
    /// <summary>
    /// Looks up by name only and returns null if no locale matches; the setters turn that null into
    /// an exception.
    /// </summary>
    public static Glocale? GetLocale(this LocaleManager manager, CultureInfo cultureInfo) => manager.GetLocale(cultureInfo.Name);

    public static bool IsAvailable(this LocaleManager manager, CultureInfo cultureInfo) => manager.IsAvailable(cultureInfo.Name);

    public static void SetLocale(this LocaleManager manager, string cultureName) => manager.SetLocale(Get(manager, cultureName));

    public static void SetLocale(this LocaleManager manager, CultureInfo cultureInfo) => manager.SetLocale(Get(manager, cultureInfo));

    /// <summary>
    /// Passes the name straight on, without the lookup in Get, so an unknown culture is left to the
    /// manager to handle.
    /// </summary>
    public static void SetLocaleUI(this LocaleManager manager, CultureInfo cultureInfo) => manager.SetLocaleUI(cultureInfo.Name);

    public static void SetDefaultLocale(this LocaleManager manager, string cultureName) => manager.SetDefaultLocale(Get(manager, cultureName));

    public static void SetDefaultLocale(this LocaleManager manager, CultureInfo cultureInfo) => manager.SetDefaultLocale(Get(manager, cultureInfo));

    public static void SetDefaultLocaleUI(this LocaleManager manager, string cultureName) =>
        manager.SetDefaultLocaleUI(Get(manager, cultureName));

    public static void SetDefaultLocaleUI(this LocaleManager manager, CultureInfo cultureInfo) =>
        manager.SetDefaultLocaleUI(Get(manager, cultureInfo));

    private static Glocale Get(LocaleManager manager, string cultureName) =>
        manager.GetLocale(cultureName) ?? throw NotFound($"locale name ({cultureName})");

    private static Glocale Get(LocaleManager manager, CultureInfo cultureInfo) =>
        manager.GetLocale(cultureInfo) ?? throw NotFound($"culture info ({cultureInfo.Name})");

    /// <summary>
    /// Returns the exception instead of throwing it, so that it fits the throw expressions after
    /// ??. The null leaves out a parameter name.
    /// </summary>
    private static ArgumentOutOfRangeException NotFound(string parameter) =>
        new(null, $"The given {parameter} does not correspond to any existing locale");
}
