using Pawnhollow.Backend;
using Pawnhollow.Localisation;

namespace Pawnhollow.School;

/// <summary>Lets the pages on which people sign in, and come back, speak the language of the game.</summary>
public sealed class OAuthLocaleParameterBinder(OAuthSettings settings, LocaleManager locales, Texts texts, Game game)
    : ILocaleHandler, IStartable, IDisposable
{
    /// <summary>After the texts, which it needs.</summary>
    int ILocaleHandler.Priority => int.MinValue;

    public void Start() => locales.RegisterLocaleHandler(this);

    public void Dispose() => locales.UnregisterLocaleHandler(this);

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        var language = localeUI.CultureInfo.TwoLetterISOLanguageName;
        settings.AdditionalAuthorizationParameters["locale"] = language;
        settings.RedirectHtmlPage = LoginCompletedPage.Make(game, texts, language);
    }
}
