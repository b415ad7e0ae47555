namespace Pawnhollow;

/// <summary>Deletes the progress of the active profile and restarts the game from the beginning.</summary>
public sealed class ResetProgressionCommand(
    IProfileSession session, ProfileFiles files, CurrentProfile current, StoryPositionReader reader, Log log) : IResetProgressionCommand
{
    /// <summary>Deletes the progress when all scenes of the profile are unloaded: none of them can write old progress any more.</summary>
    public async Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        var child = session.Profile;
        log.Info($"===> Reset progression for profile {child.Id}");
        await current.Reopen(reader.SceneOf(new ProfileStatus()), () =>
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
