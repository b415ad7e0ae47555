namespace Pawnhollow.Localisation;

/// <summary>Parses files of one format into a bundle.</summary>
public interface ILocalizationBundleParser
{
    /// <summary>Type of the parsed values.</summary>
    Type LocalizationType { get; }

    /// <summary>File extension without the dot.</summary>
    string ExternalBundleExtension { get; }

    string ExternalBundleFormat { get; }

    ILocalizationBundle Parse(string bundlePath);
}
