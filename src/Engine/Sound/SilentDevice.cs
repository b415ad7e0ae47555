namespace Pawnhollow.Engine;

/// <summary>
/// Plays sounds silently when there is no audio hardware. Each sound still ends after its real length. Tests can check what was played.
/// </summary>
public sealed class SilentDevice(Clock clock) : ISoundDevice
{
    private const int MaxPlayed = 1000;

    private readonly List<IPlayingSound> played = [];

    /// <summary>The most recent sounds, newest last.</summary>
    public IReadOnlyList<IPlayingSound> Played => played;

    public IPlayingSound Play(Sound sound, float volume, float balance, bool loop, double from = 0)
    {
        if (played.Count == MaxPlayed) played.RemoveAt(0);
        var playing = new Playing(sound, clock, balance, loop, from) { Volume = volume };
        played.Add(playing);
        return playing;
    }

    private sealed class Playing(Sound sound, Clock clock, float balance, bool isLoop, double from) : IPlayingSound
    {
        private readonly double end = isLoop ? double.PositiveInfinity : clock.RealTime + sound.Length - from;
        private bool wasStopped;

        public Sound Sound => sound;

        public float Volume { get; set; }

        public float Balance => balance;

        public bool IsLoop => isLoop;

        public bool HasEnded => wasStopped || clock.RealTime >= end;

        public void Stop(double fade) => wasStopped = true;
    }
}
