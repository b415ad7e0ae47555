using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>
/// Brings newer icons of the family's games. The configuration names the folder and a file for each game; one under a new name is a new
/// icon. Whatever does not come stays as it ships.
/// </summary>
public sealed class TivoroAppsIconUpdater(SplitToolService splitTool, RemoteFileService files, TivoroAppsIconsHolder icons, Log log)
{
    private const string Versions = "mobile.family.app_icons";
    private const string Folder = "folder";

    public async Task UpdateIcons()
    {
        var told = (await splitTool.Get<Dictionary<string, JToken?>>(Versions)).SuccessValueOr([]);
        if (told.Count == 0) log.Info("Nobody names newer icons.");
        else await All(Enum.GetValues<TivoroAppType>().Select(type => Update(type, Find(Folder), Find(type.ToString()))));

        string Find(string name) =>
            (told.FirstOrDefault(one => string.Equals(one.Key, name, StringComparison.OrdinalIgnoreCase)).Value as JValue)?.Value as string ?? "";
    }

    private async Task Update(TivoroAppType type, string folder, string file)
    {
        if (file.Length == 0) return;
        var found = await files.GetSprite(folder + file, file);
        found.Match(icon => icons.Replace(type, icon), problem => log.Warn($"{type} keeps its icon: {problem.Message}"));
    }
}
