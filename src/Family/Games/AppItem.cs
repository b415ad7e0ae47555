namespace Pawnhollow.Family;

/// <summary>A game of the publisher, with the identifiers by which a device knows it.</summary>
/// <param name="Id">Identifier in texts, pictures and links, such as "pawnhollow".</param>
public record AppItem(string Id)
{
    public string IOSBundleId { get; init; } = $"com.{Id}.game";

    public string AndroidPackageName { get; init; } = $"com.{Id}.game";

    /// <summary>Number in the App Store.</summary>
    public string IOSAppId { get; init; } = "";

    /// <summary>Path that is added to a deep link without one.</summary>
    public string Path { get; init; } = "";

    public string CurrentPlatformUri => OperatingSystem.IsAndroid() ? AndroidPackageName : IOSBundleId;

    /// <summary>The link that opens the game: at least a scheme and two slashes.</summary>
    public string DeepLink
    {
        get => field.Length > 0 ? field : $"{CurrentPlatformUri}://";
        init;
    } = $"{Id}://";

    /// <summary>Key of the game in <c>games.json</c>, the list of installed games: see <see cref="FamilyPrograms"/>.</summary>
    public string AppInstalledComparisonString =>
        OperatingSystem.IsAndroid() ? AndroidPackageName : DeepLink.Split("://")[0];
}
