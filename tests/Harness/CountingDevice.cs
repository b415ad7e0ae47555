namespace Pawnhollow.Tests;

/// <summary>Records the names of the sounds that another device plays.</summary>
public sealed class CountingDevice(ISoundDevice device) : ISoundDevice
{
    public List<string> Played { get; } = [];

    public IPlayingSound Play(Sound sound, float volume, float balance, bool loop, double from)
    {
        Played.Add(sound.Name);
        return device.Play(sound, volume, balance, loop, from);
    }
}
