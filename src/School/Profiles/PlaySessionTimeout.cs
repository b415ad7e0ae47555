using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Ends the play session when the game resumes after a break between lessons, so that the next child does not play as the previous one. A
/// match continues, because it is not saved.
/// </summary>
public sealed class PlaySessionTimeout(IProfileManager children, IProfileSessionManager sessions, UserPlaySessionManager playSessions,
    SceneList scenes, SceneSystem loading, IApplicationEventManager events, RoutineScope routineScope)
    : IApplicationResumeHandler, IStartable, IDisposable
{
    private static readonly TimeSpan ShortestBreak = TimeSpan.FromMinutes(5);

    public void Start() => events.Add(this);

    public void Dispose() => events.Remove(this);

    public void OnApplicationResume(TimeSpan inactivity)
    {
        // Don't ask if only one child can play here. With a pupil's login, another pupil may have come.
        if (inactivity < ShortestBreak || (children.Count < 2 && !playSessions.IsForPupils)) return;
        _ = routineScope.Run(async () =>
        {
            await Until(() => loading.LoadingQueue.Count == 0);
            if (scenes.Active?.Services.Find<MultiplayerController>() is not { IsPlaying: true } && sessions.Current is { } session) await session.Quit();
        });
    }
}
