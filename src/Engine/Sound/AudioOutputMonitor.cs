namespace Pawnhollow.Engine;

/// <summary>
/// Connects the game to the audio hardware, even if it is plugged in later or unplugged for a while. Without it, and while the game is
/// suspended, such as when it is minimised, sounds play on silently, so that they are heard again at the right position.
/// </summary>
public sealed class AudioOutputMonitor : IDisposable
{
    private const double SearchInterval = 1;

    private readonly Game game;
    private readonly Func<bool, IAudioOutput?> find;
    private IAudioOutput? found;
    private bool isKnownSilent;
    private double nextSearch;
    private bool isPaused;

    /// <param name="game">The game that plays the sounds.</param>
    /// <param name="find">
    /// Returns the audio output, or null if there is none. Its argument says whether to log the reason: false if the last search failed
    /// too, so that the log does not get a line each second.
    /// </param>
    public AudioOutputMonitor(Game game, Func<bool, IAudioOutput?> find)
    {
        (this.game, this.find) = (game, find);
        game.Suspended += Pause;
        Poll();
    }

    /// <summary>Searches for an audio output if none is connected, at most once a second. Call this in each frame.</summary>
    public void Poll()
    {
        if (game.Clock.RealTime < nextSearch) return;
        nextSearch = game.Clock.RealTime + SearchInterval;
        if (found is { IsConnected: true }) return;
        Leave();
        found = find(!isKnownSilent);
        isKnownSilent = found is null;
        if (found is null) return;
        Pause(isPaused);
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

    /// <summary>
    /// Disconnects paused hardware from the game. It would keep all sounds that start meanwhile, and then play them all at once.
    /// </summary>
    private void Pause(bool value)
    {
        isPaused = value;
        if (found is null) return;
        game.Sounds.Device = value ? new SilentDevice(game.Clock) : found;
        found.Pause(value);
    }
}
