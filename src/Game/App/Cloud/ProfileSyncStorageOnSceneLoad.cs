using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// A child who plays is not interrupted when the cloud has something better. On the way to another part of the world nobody sees it: there it
/// takes that over, and goes on where it was with it.
/// </summary>
public sealed class ProfileSyncStorageOnSceneLoad(
    IProfileSessionManager sessions, CurrentProfile current, ProfileSynchronizerManager synchronizers, ProfileFiles files, SceneList scenes, Log log) : ISceneGate
{
    /// <summary>So long the cover waits for the cloud at most.</summary>
    private const double Patience = 5;

    public async Task<string> Pass(string scene)
    {
        if (sessions.Current?.Profile is not { } child || scenes.Find(nameof(ProfileContext)) is not { } context) return scene;
        var (worlds, synchronizer) = (context.Services.Get<WorldSystem>(), synchronizers.GetOrCreate(child));
        if (worlds.Find(scene) is null || SynchronizationException.CauseOf<ProfileStateSynchronizationException>(synchronizer.Fault) is null) return scene;
        await current.Leave();
        using var end = new CancellationTokenSource(TimeSpan.FromSeconds(Patience));
        try
        {
            var state = await synchronizer.Synchronize(end.Token);
            log.Info($"===> {synchronizer} had found something newer for {child.Id}, which plays on with what is here now: {state}");
        }
        catch (OperationCanceledException) when (end.IsCancellationRequested)
        {
            log.Info($"The cloud takes too long, so {child.Id} plays on with what it has.");
        }
        return files.Use(child, file => worlds.SceneOf(file.Progress.Status.Save));
    }
}
