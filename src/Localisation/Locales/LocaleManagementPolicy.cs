namespace Pawnhollow.Localisation;

/// <summary>Which locales are loaded and unloaded when the language changes.</summary>
public enum LocaleManagementPolicy
{
    /// <summary>Loads only the new locale.</summary>
    Manual = 0,

    /// <summary>Loads the new locale and its base locales.</summary>
    ManualCascade = 1,

    /// <summary>Like <see cref="ManualCascade"/>, but also unloads locales that are no longer needed.</summary>
    AutoCascade = 2,
}
