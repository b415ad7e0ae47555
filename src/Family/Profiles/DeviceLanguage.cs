using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Stores the language of the game on this device. All profiles of a family share it.</summary>
public sealed class DeviceLanguage(Preferences preferences) : IProfileLanguage
{
    private const string Key = "saved-locale";

    public event Action? Changed;

    public bool HasProfile => true;

    /// <summary>Empty to follow the language of the device.</summary>
    public string CultureName
    {
        get => preferences.Get(Key);
        set
        {
            if (value.Length > 0) preferences.Set(Key, value);
            else preferences.Delete(Key);
            Changed.Raise();
        }
    }

    public void Synchronize()
    {
    }
}
