using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Keeps the language of the game on this device. In a family it is the same for all children.</summary>
public sealed class DeviceLanguage(Preferences preferences) : IProfileLanguage
{
    private const string Key = "saved-locale";

    public event Action? Changed;

    public bool HasProfile => true;

    /// <summary>Empty, it is that of the device.</summary>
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
