namespace Pawnhollow.Localisation;

/// <summary>Where to find one bundle. Each entry is one of its own, even if another says the same.</summary>
/// <param name="path">Below assets/, such as "texts/en.txt".</param>
/// <param name="typeName">The type of its values; texts are "String".</param>
public sealed class LocalizationBundleEntry(
    string path, LocalizationBundleMode mode = LocalizationBundleMode.External, string typeName = "String")
{
    private const string Resources = "/Resources/";

    public string LocalizationBundlePath => path;

    public LocalizationBundleMode LocalizationBundleMode => mode;

    public string LocalizationTypeName => typeName;

    /// <summary>By which it is loaded: without what leads to the folder of resources, and without its extension.</summary>
    public string LocalizationBundleResourcePath
    {
        get
        {
            var start = path.IndexOf(Resources, StringComparison.Ordinal);
            return Path.ChangeExtension(start < 0 ? path : path[(start + Resources.Length)..], null);
        }
    }
}
