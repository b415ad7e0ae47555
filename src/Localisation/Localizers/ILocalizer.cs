namespace Pawnhollow.Localisation;

/// <summary>Keeps something in the language of the game.</summary>
public interface ILocalizer
{
    /// <summary>Before it is localised for the first time.</summary>
    void Initialize();

    /// <param name="force">Also when it speaks this language already.</param>
    void Localize(Glocale locale, bool force = false);
}
