namespace Pawnhollow;

/// <summary>What those who use this device want to hear. It lasts.</summary>
public sealed class SoundSettings(Sounds sounds, Preferences preferences) : IStartable
{
    private const string SoundKey = "sound";
    private const string MusicKey = "music";
    private const string Off = "off";

    /// <summary>Everything but the music.</summary>
    public bool Sound { get => IsOn(SoundKey); set => Set(SoundKey, value); }

    public bool Music { get => IsOn(MusicKey); set => Set(MusicKey, value); }

    /// <summary>Whether anything is heard at all.</summary>
    public bool Any
    {
        get => Sound || Music;
        set => Sound = Music = value;
    }

    public void Start() => Apply();

    private bool IsOn(string key) => preferences.Find(key) != Off;

    private void Set(string key, bool value)
    {
        preferences.Set(key, value ? "on" : Off);
        Apply();
    }

    private void Apply()
    {
        sounds.SetVolume("music", Music ? 1 : 0);
        foreach (var folder in new[] { "effects", "ambience" }) sounds.SetVolume(folder, Sound ? 1 : 0);
    }
}
