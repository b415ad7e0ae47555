using System.Net;
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>The page that the browser shows after the login. It asks the user to return to the game, in the game's language.</summary>
public static class LoginCompletedPage
{
    private const string Style = "body { font: 1.6em/1.4 system-ui, sans-serif; text-align: center; margin: 12vh 1em; "
        + "color: #5a3046; background: #fff6e0 } svg { width: 9em }";

    public static string Make(Game game, Texts texts, string language)
    {
        var icon = Path.Combine(game.Settings.AssetsFolder, "art/interface/icon.svg");
        var words = WebUtility.HtmlEncode(texts.Get("Pebblecap.Login.LoggingIn.PageDone"));
        return $"<!doctype html><html lang=\"{language}\"><meta charset=\"utf-8\"><title>Pawnhollow</title>"
            + $"<style>{Style}</style>{(File.Exists(icon) ? File.ReadAllText(icon) : "")}<p>{words}</p></html>";
    }
}
