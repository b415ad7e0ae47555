using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>The pages of the family on which a parent signs in, or gets an account.</summary>
public sealed class LoginPages(BackendSettings backend, LoginStore store, LocaleManager locales, Texts texts, Game game, AppInfo app,
    Tracking tracking, WebRequests web, Browser browser, DeepLinks deepLinks) : ILoginPages
{
    private const string UsualLanguage = "en";

    private OAuthManager? open;

    public bool IsOpen => open?.Page is not null;

    public string? AddressToType => open?.AddressToType;

    public Task<AuthorizationToken> Open(AuthenticationChoice choice, CancellationToken token = default)
    {
        var (pages, language, isNameless) = (backend.Addresses.Pages, locales.CurrentLocaleUI.CultureName, store.Data.IsStubUser);
        open = new OAuthManager(backend.Addresses.Login with
        {
            RedirectHtmlPage = LoginCompletedPage.Make(game, texts, language),
            AuthorizationEndpoint = choice == AuthenticationChoice.Signup ? pages.Signup : pages.Login,
            AdditionalAuthorizationParameters = new Dictionary<string, string>
            {
                ["appName"] = Tracking.AppName,
                ["appVersion"] = app.Version ?? "",
                ["lang"] = language == UsualLanguage ? "" : language,
                // It asks who it is even if the browser remembers a parent.
                ["prompt"] = choice == AuthenticationChoice.Login && !pages.Login.Contains("prompt=", StringComparison.Ordinal) ? "login" : "",
                // Its token does not belong in an address: the game itself brings the children along.
                ["stubUser"] = isNameless ? "true" : "",
                ["stubUserId"] = isNameless ? store.Data.UserId : "",
            },
        }, web, browser, deepLinks)
        { Sign = tracking.Sign, Timeout = FamilyRequests.LoginTimeout };
        return open.Authenticate(token);
    }
}
