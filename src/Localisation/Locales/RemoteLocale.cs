namespace Pawnhollow.Localisation;

/// <summary>A locale that could be fetched later. Nothing in the game does so yet.</summary>
public sealed record RemoteLocale(Glocale? Locale, string AssetBundleName)
{
    public string Name => Locale?.CultureName ?? "none";
}
