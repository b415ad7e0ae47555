namespace Pawnhollow;

/// <summary>Begins the progress of the child who plays anew, and lets it play again from the start.</summary>
public sealed class ResetProgressionCommand(
    IProfileSession session, ProfileFiles files, CurrentProfile current, StoryPositionReader reader, Log log, StoryLauncherSettings? settings = null)
    : IResetProgressionCommand
{
    /// <summary>Behind the cover, where no scene that ends can write what was there before.</summary>
    public async Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        var child = session.Profile;
        log.Info($"===> Reset progression for profile {child.Id}");
        await current.Reopen(settings?.Opening ?? reader.SceneOf(null as Save), () =>
        {
            files.Use(child, file =>
            {
                file.Progress.Reset();
                file.Progress.Change(status => status.IsFirstLaunch = false);
            });
            return Task.CompletedTask;
        });
    }
}
