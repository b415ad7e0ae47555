using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>
/// Starts the game for a child that another game sends here while this one runs. During the launch, a link is only stored, and the launch
/// follows it.
/// </summary>
public sealed class LinkListener(Game game, LaunchLink link, LaunchQuestions questions, NavigationLock navigationLock, FamilyNavigator navigator,
    SceneSystem scenes, RoutineScope routineScope)
    : IStartable, IDisposable
{
    public void Start() => game.DeepLinks.Opened += OnLinkOpened;

    public void Dispose() => game.DeepLinks.Opened -= OnLinkOpened;

    private void OnLinkOpened(string address)
    {
        if (!LaunchLink.IsReferral(address)) return;
        link.Follow(address);
        if (questions.IsInFront) return;
        _ = routineScope.Run(async () =>
        {
            // Wait for a scene that is loading, too: it can't be loaded twice, and the previous child counts as playing until then.
            await Until(() => !navigationLock.IsNavigating && scenes.LoadingQueue.Count == 0);
            // A logout meanwhile has removed the link.
            if (link.HasReferrer) await navigator.FollowReferral();
        });
    }
}
