namespace Pawnhollow.Localisation;

/// <summary>Bundles that belong together, in the order in which they are loaded.</summary>
public sealed record LocalizationModule(string Name, params IReadOnlyList<LocalizationBundleEntry> LocalizationBundleEntries);
