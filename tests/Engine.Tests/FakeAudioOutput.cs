namespace Pawnhollow.Tests;

/// <summary>What a child plugs in and pulls out. It remembers what was heard from them, and from which second on.</summary>
internal sealed class FakeAudioOutput(Clock clock) : IAudioOutput
{
    private readonly SilentDevice device = new(clock);

    public List<(string Name, double From)> Heard { get; } = [];

    public bool AreThere { get; set; } = true;

    public bool ArePaused { get; private set; }

    public IPlayingSound Play(Sound sound, float volume, float balance, bool loop, double from)
    {
        Assert.True(AreThere);
        Heard.Add((sound.Name, from));
        return device.Play(sound, volume, balance, loop, from);
    }

    public void Pause(bool value) => ArePaused = value;

    public void Dispose() => AreThere = false;
}
