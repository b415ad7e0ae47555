using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Opens the family's pages on which a parent signs in or creates an account.</summary>
public sealed class LoginPages(BackendSettings backend, LoginStore store, LocaleManager locales, Texts texts, Game game, AppInfo app,
    Tracking tracking, WebRequests web, Browser browser, DeepLinks deepLinks) : ILoginPages
{
    private const string DefaultLanguage = "en";

    private OAuthManager? oAuth;

    public bool IsOpen => oAuth?.Page is not null;

    public string? AddressToType => oAuth?.AddressToType;

    public Task<AuthorizationToken> Open(AuthenticationChoice choice, CancellationToken token = default)
    {
        var (pages, language, isAnonymous) = (backend.Addresses.Pages, locales.CurrentLocaleUI.CultureName, store.Data.IsStubUser);
        oAuth = new OAuthManager(backend.Addresses.Login with
        {
            RedirectHtmlPage = LoginCompletedPage.Make(game, texts, language),
            AuthorizationEndpoint = choice == AuthenticationChoice.Signup ? pages.Signup : pages.Login,
            AdditionalAuthorizationParameters = new Dictionary<string, string>
            {
                ["appName"] = Tracking.AppName,
                ["appVersion"] = app.Version ?? "",
                ["lang"] = language == DefaultLanguage ? "" : language,
                // Makes the page ask for the account even if the browser remembers a parent.
                ["prompt"] = choice == AuthenticationChoice.Login && !pages.Login.Contains("prompt=", StringComparison.Ordinal) ? "login" : "",
                // The token of the anonymous account is not sent, since addresses are not secret.
                ["stubUser"] = isAnonymous ? "true" : "",
                ["stubUserId"] = isAnonymous ? store.Data.UserId : "",
            },
        }, web, browser, deepLinks)
        { PrepareRequest = tracking.Sign, Timeout = FamilyRequests.LoginTimeout, EarlierStates = oAuth?.EarlierStates ?? [] };
        return oAuth.Authenticate(token);
    }
}
