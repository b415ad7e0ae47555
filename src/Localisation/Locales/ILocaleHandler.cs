namespace Pawnhollow.Localisation;

/// <summary>Hears when the game speaks another language.</summary>
public interface ILocaleHandler
{
    /// <summary>Those with a higher one hear of a change earlier.</summary>
    int Priority => 0;

    /// <summary>Hears of both current locales whenever one of them changes.</summary>
    void OnLocaleSet(Glocale locale, Glocale localeUI);
}
