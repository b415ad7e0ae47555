namespace Pawnhollow;

/// <summary>Mutes sound and music separately. Stored in the preferences of this device.</summary>
public sealed class SoundSettings(Sounds sounds, Preferences preferences) : IStartable
{
    private const string SoundKey = "sound";
    private const string MusicKey = "music";
    private const string Off = "off";

    /// <summary>All sounds except music.</summary>
    public bool Sound { get => IsOn(SoundKey); set => Set(SoundKey, value); }

    public bool Music { get => IsOn(MusicKey); set => Set(MusicKey, value); }

    /// <summary>Whether sound or music is on. Setting it switches both.</summary>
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
