namespace Pawnhollow.Localisation;

public enum LocalizationBundleMode
{
    /// <summary>A bundle registered in the <see cref="Catalogue"/>.</summary>
    Standard = 0,

    /// <summary>A file, read by an <see cref="ILocalizationBundleParser"/>.</summary>
    External = 1,
}
