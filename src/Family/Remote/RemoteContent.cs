namespace Pawnhollow.Family;

/// <summary>Loads all remote content at the start. The game can be played without it, and loading never throws.</summary>
public sealed class RemoteContent(SplitToolService splitTool, ABTestManager experiments, TivoroAppsIconUpdater icons, LaunchpadLook look)
{
    /// <param name="skipCache">Downloads all files again.</param>
    public async Task Load(bool skipCache = false)
    {
        await splitTool.FetchData();
        await All(experiments.FetchExperiments(), icons.UpdateIcons(skipCache), look.LoadLaunchpadAssets(skipCache));
    }
}
