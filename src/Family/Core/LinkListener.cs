namespace Pawnhollow.Family;

/// <summary>
/// Starts the game for a child that another game sends here while this one runs. During the launch, a link is only stored, and the launch
/// follows it.
/// </summary>
public sealed class LinkListener(Game game, LaunchLink link, LaunchQuestions questions, NavigationLock navigationLock, FamilyNavigator navigator,
    RoutineScope routineScope)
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
            await Until(() => !navigationLock.IsNavigating);
            // A logout meanwhile has removed the link.
            if (link.HasReferrer) await navigator.FollowReferral();
        });
    }
}
