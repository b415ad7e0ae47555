namespace Pawnhollow.Tests;

/// <summary>Simulates headphones that are plugged in and out. Records each sound and its start position in seconds.</summary>
internal sealed class FakeAudioOutput(Clock clock) : IAudioOutput
{
    private readonly SilentDevice device = new(clock);

    public List<(string Name, double From)> Played { get; } = [];

    public bool IsConnected { get; set; } = true;

    public bool IsPaused { get; private set; }

    public IPlayingSound Play(Sound sound, float volume, float balance, bool loop, double from)
    {
        Assert.True(IsConnected);
        Played.Add((sound.Name, from));
        return device.Play(sound, volume, balance, loop, from);
    }

    public void Pause(bool value) => IsPaused = value;

    public void Dispose() => IsConnected = false;
}
