namespace Pawnhollow.Localisation;

public enum LocalizationBundleMode
{
    /// <summary>A bundle of the catalogue.</summary>
    Standard = 0,

    /// <summary>A file that ships, read by a parser.</summary>
    External = 1,
}
