namespace Pawnhollow.Localisation;

/// <summary>What is loaded when the language changes.</summary>
public enum LocaleManagementPolicy
{
    /// <summary>The new language alone.</summary>
    Manual = 0,

    /// <summary>The new language and all on which it is based.</summary>
    ManualCascade = 1,

    /// <summary>The same, and whatever is no longer needed is put away.</summary>
    AutoCascade = 2,
}
