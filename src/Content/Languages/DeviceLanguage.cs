using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>Without profiles, everybody who plays on this device speaks the same language: the one that was chosen last.</summary>
public sealed class DeviceLanguage(Preferences preferences) : IProfileLanguage
{
    private const string Key = "Language";

    /// <summary>Nobody else changes it while the game runs.</summary>
    public event Action Changed { add { } remove { } }

    public bool HasProfile => true;

    public string CultureName { get => preferences.Get(Key); set => preferences.Set(Key, value); }

    public void Synchronize()
    {
    }
}
