using Pawnhollow.Backend;
using Pawnhollow.Localisation;

namespace Pawnhollow.Account;

/// <summary>Lets the page on which people sign in speak the language of the game.</summary>
public sealed class OAuthLocaleParameterBinder(OAuthSettings settings) : ILocaleHandler
{
    public void OnLocaleSet(Glocale locale, Glocale localeUI) =>
        settings.AdditionalAuthorizationParameters["locale"] = localeUI.CultureInfo.TwoLetterISOLanguageName;
}
