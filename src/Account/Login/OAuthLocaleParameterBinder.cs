/*
 * Registers with the locale manager on start and leaves it on disposal. Each time a locale is set,
 * it writes the language and a newly built return page into the OAuthSettings it was given,
 * replacing the earlier ones.
 */
using System.Net;
using Pawnhollow.Backend;
using Pawnhollow.Localisation;

namespace Pawnhollow.Account;

/// <summary>Lets the pages on which people sign in, and come back, speak the language of the game.</summary>
public sealed class OAuthLocaleParameterBinder(OAuthSettings settings, LocaleManager locales, Texts texts, Game game)
    : ILocaleHandler, IStarted, IDisposable
{
    private const string Style = "body { font: 1.6em/1.4 system-ui, sans-serif; text-align: center; margin: 12vh 1em; "
        + "color: #5a3046; background: #fff6e0 } svg { width: 9em }";

    /// <summary>After the texts, which it needs.</summary>
    int ILocaleHandler.Priority => int.MinValue;

    public void Started() => locales.RegisterLocaleHandler(this);

    public void Dispose() => locales.UnregisterLocaleHandler(this);

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        // Only the language counts, not the region: de-AT gives "de".
        var language = localeUI.CultureInfo.TwoLetterISOLanguageName;
        settings.AdditionalAuthorizationParameters["locale"] = language;
        var icon = Path.Combine(game.Settings.AssetsFolder, "art/interface/icon.svg");
        // Encoded because a translation may contain characters such as & or <. The icon goes in as
        // it is, since it is markup; without its file the page has only the words.
        var words = WebUtility.HtmlEncode(texts.Get("Pebblecap.Login.LoggingIn.PageDone"));
        settings.RedirectHtmlPage = $"<!doctype html><html lang=\"{language}\"><meta charset=\"utf-8\"><title>Pawnhollow</title>"
            + $"<style>{Style}</style>{(File.Exists(icon) ? File.ReadAllText(icon) : "")}<p>{words}</p></html>";
    }
}
