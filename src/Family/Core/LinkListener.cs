namespace Pawnhollow.Family;

/// <summary>
/// Lets a child play whom another game sends into this one while it runs. A link that comes during the start is only noted, and the start
/// follows it.
/// </summary>
public sealed class LinkListener(Game game, LaunchLink link, LaunchQuestions start, NavigationLock ways, FamilyNavigator navigator, RoutineScope routineScope)
    : IStartable, IDisposable
{
    public void Start() => game.DeepLinks.Opened += Hear;

    public void Dispose() => game.DeepLinks.Opened -= Hear;

    private void Hear(string address)
    {
        if (!LaunchLink.IsReferral(address)) return;
        link.Follow(address);
        if (start.IsInFront) return;
        _ = routineScope.Run(async () =>
        {
            await Until(() => !ways.IsOnTheWay);
            await navigator.FollowReferral();
        });
    }
}
