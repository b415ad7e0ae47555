namespace Pawnhollow.Engine;

/// <summary>Plays all sounds and applies the user's volume setting of each folder.</summary>
internal sealed class SoundMixer(Clock clock)
{
    private readonly Dictionary<string, float> volumes = [];
    private readonly List<Mixed> playing = [];

    private double Now => clock.RealTime;

    public float VolumeOf(string folder) => volumes.GetValueOrDefault(folder, 1);

    public void SetVolume(string folder, float volume)
    {
        volumes[folder] = Math.Clamp(volume, 0, 1);
        foreach (var one in playing) one.Mix();
    }

    /// <summary>Continues all playing sounds on another device, at their current position.</summary>
    public void MoveTo(ISoundDevice device)
    {
        foreach (var one in playing) one.MoveTo(device);
    }

    public IPlayingSound Play(ISoundDevice device, string folder, Sound sound, float volume, float balance, bool loop)
    {
        playing.RemoveAll(static one => one.HasEnded);
        var one = new Mixed(this, folder, device.Play(sound, volume * VolumeOf(folder), balance, loop), volume);
        playing.Add(one);
        return one;
    }

    private sealed class Mixed(SoundMixer mixer, string folder, IPlayingSound playback, float volume) : IPlayingSound
    {
        private readonly double start = mixer.Now;
        private IPlayingSound playback = playback;

        public Sound Sound => playback.Sound;

        public float Volume
        {
            get => volume;
            set
            {
                volume = value;
                Mix();
            }
        }

        public float Balance => playback.Balance;

        public bool IsLoop => playback.IsLoop;

        public bool HasEnded => playback.HasEnded;

        public void Stop(double fade) => playback.Stop(fade);

        public void MoveTo(ISoundDevice device)
        {
            if (HasEnded) return;
            var passed = mixer.Now - start;
            playback.Stop();
            playback = device.Play(Sound, volume * mixer.VolumeOf(folder), Balance, IsLoop, IsLoop && Sound.Length > 0 ? passed % Sound.Length : passed);
        }

        public void Mix() => playback.Volume = volume * mixer.VolumeOf(folder);
    }
}
