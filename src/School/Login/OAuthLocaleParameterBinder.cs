using Pawnhollow.Backend;
using Pawnhollow.Localisation;

namespace Pawnhollow.School;

/// <summary>Passes the language of the game to the login page and to the page shown after the login.</summary>
public sealed class OAuthLocaleParameterBinder(OAuthSettings settings, LocaleManager locales, Texts texts, Game game)
    : ILocaleHandler, IStartable, IDisposable
{
    /// <summary>Runs after the handler that loads the texts, which are needed here.</summary>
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
