using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>
/// Downloads newer icons of the publisher's games. The remote configuration names a folder and a file for each game; a new icon needs a new
/// file name. If a download fails, the current icon stays.
/// </summary>
public sealed class TivoroAppsIconUpdater(SplitToolService splitTool, RemoteFileService files, TivoroAppsIconsHolder icons, Log log)
{
    private const string Versions = "mobile.family.app_icons";
    private const string Folder = "folder";

    public async Task UpdateIcons(bool skipCache = false)
    {
        var values = (await splitTool.Get<Dictionary<string, JToken?>>(Versions)).SuccessValueOr([]);
        if (values.Count == 0) log.Info("The remote configuration names no newer icons.");
        else await All(Enum.GetValues<TivoroAppType>().Select(type => Update(type, Find(Folder), Find(type.ToString()), skipCache)));

        string Find(string name) =>
            (values.FirstOrDefault(one => string.Equals(one.Key, name, StringComparison.OrdinalIgnoreCase)).Value as JValue)?.Value as string ?? "";
    }

    private async Task Update(TivoroAppType type, string folder, string file, bool skipCache)
    {
        if (file.Length == 0) return;
        var found = await files.GetSprite(folder + file, file, skipCache);
        found.Match(icon => icons.Replace(type, icon),
            problem => log.Warn($"Could not load the new icon of {type}, so the current one stays: {problem.Message}"));
    }
}
