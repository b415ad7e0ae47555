namespace Pawnhollow.Family;

/// <summary>
/// Lets a child play whom another game sends into this one while it runs. A link that comes during the start is only noted, and the start
/// follows it.
/// </summary>
public sealed class LinkListener(Game game, LaunchLink link, LaunchQuestions start, WayKeeper ways, FamilyNavigator navigator, Routines routines)
    : IStarted, IDisposable
{
    public void Started() => game.Links.Opened += Hear;

    public void Dispose() => game.Links.Opened -= Hear;

    private void Hear(string address)
    {
        if (!LaunchLink.IsReferral(address)) return;
        link.Follow(address);
        if (start.IsInFront) return;
        _ = routines.Run(async () =>
        {
            await Until(() => !ways.IsOnTheWay);
            await navigator.Receive();
        });
    }
}
