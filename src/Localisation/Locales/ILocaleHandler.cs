namespace Pawnhollow.Localisation;

/// <summary>A service that is notified when the language of the game changes.</summary>
public interface ILocaleHandler
{
    /// <summary>Handlers with a higher priority are notified first.</summary>
    int Priority => 0;

    /// <summary>Receives the locale of the played content and that of the interface whenever one of them changes.</summary>
    void OnLocaleSet(Glocale locale, Glocale localeUI);
}
