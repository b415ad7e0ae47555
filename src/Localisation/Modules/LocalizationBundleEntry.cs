namespace Pawnhollow.Localisation;

/// <summary>Location of a bundle. Entries are compared by reference, so two with the same values are different bundles.</summary>
/// <param name="path">Path below assets/, such as "texts/en.txt".</param>
/// <param name="typeName">Type name of the values; "String" for texts.</param>
public sealed class LocalizationBundleEntry(
    string path, LocalizationBundleMode mode = LocalizationBundleMode.External, string typeName = "String")
{
    private const string Resources = "/Resources/";

    public string LocalizationBundlePath => path;

    public LocalizationBundleMode LocalizationBundleMode => mode;

    public string LocalizationTypeName => typeName;

    /// <summary>Path for loading: relative to the resources folder, if the path contains one, and without extension.</summary>
    public string LocalizationBundleResourcePath
    {
        get
        {
            var start = path.IndexOf(Resources, StringComparison.Ordinal);
            return Path.ChangeExtension(start < 0 ? path : path[(start + Resources.Length)..], null);
        }
    }
}
