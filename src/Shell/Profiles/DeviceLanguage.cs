using Pawnhollow.Localisation;

namespace Pawnhollow.Shell;

/// <summary>In a family the whole game speaks one language, whoever plays.</summary>
public sealed class DeviceLanguage(Preferences preferences) : IProfileLanguage
{
    private const string Key = "saved-locale";

    public event Action? Changed;

    public bool HasProfile => true;

    public string CultureName
    {
        get => preferences.Get(Key);
        set
        {
            preferences.Set(Key, value);
            Changed.Raise();
        }
    }

    public void Synchronize()
    {
    }
}
