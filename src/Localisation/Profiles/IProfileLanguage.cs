namespace Pawnhollow.Localisation;

/// <summary>Language of the active profile. Implemented by the project that manages profiles.</summary>
public interface IProfileLanguage
{
    /// <summary>Raised when another profile becomes active, or the active one changes.</summary>
    event Action? Changed;

    /// <summary>Whether a profile is active.</summary>
    bool HasProfile { get; }

    /// <summary>Language of the profile; empty if none was chosen yet.</summary>
    string CultureName { get; set; }

    /// <summary>Uploads the profile in the background.</summary>
    void Synchronize();
}
