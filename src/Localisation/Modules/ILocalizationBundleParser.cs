namespace Pawnhollow.Localisation;

/// <summary>Reads a file of one form into a bundle.</summary>
public interface ILocalizationBundleParser
{
    /// <summary>The type of the values that it reads.</summary>
    Type LocalizationType { get; }

    /// <summary>Without the dot.</summary>
    string ExternalBundleExtension { get; }

    string ExternalBundleFormat { get; }

    ILocalizationBundle Parse(string bundlePath);
}
