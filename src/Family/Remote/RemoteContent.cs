namespace Pawnhollow.Family;

/// <summary>Brings all that comes from outside at the start. Nothing of it is needed to play, and nothing in it ever fails.</summary>
public sealed class RemoteContent(SplitToolService splitTool, ABTestManager experiments, TivoroAppsIconUpdater icons, LaunchpadLook look)
{
    /// <param name="skipCache">Whether all files are fetched anew.</param>
    public async Task Load(bool skipCache = false)
    {
        await splitTool.FetchData();
        await All(experiments.FetchExperiments(), icons.UpdateIcons(skipCache), look.LoadLaunchpadAssets(skipCache));
    }
}
