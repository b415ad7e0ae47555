namespace Pawnhollow.Localisation;

/// <summary>A locale that could be downloaded. The game does not use this yet.</summary>
public sealed record RemoteLocale(Glocale? Locale, string AssetBundleName)
{
    public string Name => Locale?.CultureName ?? "none";
}
