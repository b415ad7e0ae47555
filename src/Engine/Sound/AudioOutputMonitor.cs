namespace Pawnhollow.Engine;

/// <summary>
/// Lets the game be heard as soon as there are loudspeakers, also when they come long after its start or go away for a while. What plays
/// meanwhile plays on in silence, and is heard from there.
/// </summary>
public sealed class AudioOutputMonitor : IDisposable
{
    private const double SecondsBetweenLooks = 1;

    private readonly Game game;
    private readonly Func<bool, IAudioOutput?> find;
    private IAudioOutput? found;
    private bool isKnownSilent;
    private double nextLook;
    private bool isPaused;

    /// <param name="game">Whose sounds are to be heard.</param>
    /// <param name="find">
    /// Gives the loudspeakers of this machine, or null while there are none. It is told whether to log why: once, not each second.
    /// </param>
    public AudioOutputMonitor(Game game, Func<bool, IAudioOutput?> find)
    {
        (this.game, this.find) = (game, find);
        game.Suspended += Pause;
        Look();
    }

    /// <summary>Called in each frame; it looks once a second.</summary>
    public void Look()
    {
        if (game.Clock.RealTime < nextLook) return;
        nextLook = game.Clock.RealTime + SecondsBetweenLooks;
        if (found is { AreThere: true }) return;
        Leave();
        found = find(!isKnownSilent);
        isKnownSilent = found is null;
        if (found is null) return;
        game.Sounds.Device = found;
        if (isPaused) found.Pause(true);
    }

    public void Dispose()
    {
        game.Suspended -= Pause;
        Leave();
    }

    private void Leave()
    {
        if (found is null) return;
        game.Sounds.Device = new SilentDevice(game.Clock);
        found.Dispose();
    }

    private void Pause(bool value)
    {
        isPaused = value;
        found?.Pause(value);
    }
}
