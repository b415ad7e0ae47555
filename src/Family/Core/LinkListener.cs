namespace Pawnhollow.Family;

/// <summary>Hears when another game sends a child into this one while it runs. During the start that is up to the start.</summary>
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
