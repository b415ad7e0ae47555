namespace Pawnhollow.Localisation;

/// <summary>Parses text files with lines of the form "key=value".</summary>
public sealed class LocalizationTextBundleDotPropertiesParser(TextResources resources, Log log) : ILocalizationBundleParser
{
    public Type LocalizationType => typeof(string);

    public string ExternalBundleExtension => "txt";

    public string ExternalBundleFormat => "DotProperties";

    /// <summary>Parses a file. If it is missing, logs that and returns an empty bundle.</summary>
    public ILocalizationBundle Parse(string bundlePath)
    {
        var bundle = new LocalizationBundle<string>(bundlePath);
        foreach (var (key, text) in TextFileParser.Parse(resources.Read(bundlePath), log)) bundle.Add(key, text);
        return bundle;
    }
}
