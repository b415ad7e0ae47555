namespace Pawnhollow.Localisation;

/// <summary>Reads texts from files of lines "key=value".</summary>
public sealed class LocalizationTextBundleDotPropertiesParser(TextResources resources, Log log) : ILocalizationBundleParser
{
    public Type LocalizationType => typeof(string);

    public string ExternalBundleExtension => "txt";

    public string ExternalBundleFormat => "DotProperties";

    /// <summary>A missing file is logged, and gives an empty bundle.</summary>
    public ILocalizationBundle Parse(string bundlePath)
    {
        var bundle = new LocalizationBundle<string>(bundlePath);
        foreach (var (key, text) in TextFileParser.Parse(resources.Read(bundlePath), log)) bundle.Add(key, text);
        return bundle;
    }
}
