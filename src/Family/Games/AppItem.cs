namespace Pawnhollow.Family;

/// <summary>A game of the family, and how a device knows it.</summary>
/// <param name="Id">By which texts, pictures and links know it, such as "pawnhollow".</param>
public record AppItem(string Id)
{
    public string IOSBundleId { get; init; } = $"com.{Id}.game";

    public string AndroidPackageName { get; init; } = $"com.{Id}.game";

    /// <summary>Its number in the store.</summary>
    public string IOSAppId { get; init; } = "";

    /// <summary>Where in it a link leads that says nothing else.</summary>
    public string Path { get; init; } = "";

    public string CurrentPlatformUri => OperatingSystem.IsAndroid() ? AndroidPackageName : IOSBundleId;

    /// <summary>What opens it: a scheme and two slashes, at least.</summary>
    public string DeepLink
    {
        get => field.Length > 0 ? field : $"{CurrentPlatformUri}://";
        init;
    } = $"{Id}://";

    /// <summary>The name by which the system tells whether the game is here.</summary>
    public string AppInstalledComparisonString =>
        OperatingSystem.IsAndroid() ? AndroidPackageName : DeepLink.Split("://")[0];
}
