namespace Pawnhollow.Localisation;

/// <summary>A named group of bundles, in loading order.</summary>
public sealed record LocalizationModule(string Name, params IReadOnlyList<LocalizationBundleEntry> LocalizationBundleEntries);
