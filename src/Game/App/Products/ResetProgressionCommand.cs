namespace Pawnhollow;

/// <summary>Begins the progress of the child who plays anew, and lets it play again with that.</summary>
public sealed class ResetProgressionCommand(IProfileSession session, ProfileFiles files, Log log) : IResetProgressionCommand
{
    public async Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        log.Info($"===> Reset progression for profile {session.Profile.Id}");
        files.Use(session.Profile, file => file.Progress.Reset());
        await session.Reload();
    }
}
