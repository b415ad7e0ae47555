namespace Pawnhollow.Framework;

/// <summary>Pauses its timers while the app is suspended.</summary>
public sealed class SmartTimerManager : IDisposable
{
    private readonly Game game;
    private readonly List<SmartTimer> timers = [];

    public SmartTimerManager(Game game)
    {
        this.game = game;
        game.Suspended += Pause;
    }

    public void Register(SmartTimer timer)
    {
        if (!timers.Contains(timer)) timers.Add(timer);
    }

    public void Unregister(SmartTimer timer) => timers.Remove(timer);

    public void Dispose() => game.Suspended -= Pause;

    private void Pause(bool value)
    {
        foreach (var timer in timers) timer.Pause(value);
    }
}
