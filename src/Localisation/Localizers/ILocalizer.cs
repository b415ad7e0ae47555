namespace Pawnhollow.Localisation;

/// <summary>Shows something in the current language, and updates it when the language changes.</summary>
public interface ILocalizer
{
    /// <summary>Called each time the localizer is registered, before it is localised.</summary>
    void Initialize();

    /// <param name="force">Whether to update it even if it is in this language already.</param>
    void Localize(Glocale locale, bool force = false);
}
