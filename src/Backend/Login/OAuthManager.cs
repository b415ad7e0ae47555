using System.Net;
using System.Net.Http;
using System.Security.Cryptography;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>
/// The login of school and family alike: a page in the browser, a code that only this game can use, tokens for it. Each way of failing
/// ends in an <see cref="OAuthException"/>, and nothing waits for ever.
/// </summary>
public sealed class OAuthManager(OAuthSettings settings, WebRequests web, Browser browser, DeepLinks deepLinks) : IOAuthManager
{
    private const int MaxLetters = 2000;

    /// <summary>Whether somebody signs in, also when he has come back from the page.</summary>
    private bool isBusy;

    public OAuthSettings Settings => settings;

    public string? Page { get; private set; }

    public string? AddressToType { get; private set; }

    /// <summary>Adds to every request to the server what it wants to know, such as which game asks.</summary>
    public Action<HttpRequestMessage>? Sign { get; init; }

    /// <summary>How long a user may take on the page, in seconds. One who has gone away does not hold up the next one.</summary>
    public double Patience { get; init; } = 15 * 60;

    /// <summary>How long each request to the server may take, in seconds.</summary>
    public double Timeout { get; set; } = 10;

    public async Task<AuthorizationToken> Authenticate(CancellationToken token = default)
    {
        if (isBusy) throw new LoginException("An Authentication Attempt is already running !");
        var verifier = new CodeVerifier();
        var state = RandomNumberGenerator.GetHexString(32, lowercase: true);
        using var loginRedirect = Expect(state);
        isBusy = true;
        try
        {
            Page = AddressOf(loginRedirect.Address, verifier.Challenge, state);
            if (!await browser.Open(Page)) AddressToType = loginRedirect.LeadTo(Page);
            var response = await Wait(loginRedirect, token);
            Page = AddressToType = null;
            if (response.Code.Length == 0) throw new OAuthException($"Nobody has signed in: {response.Error}");
            return await GetToken(token, ("grant_type", "authorization_code"), ("code", response.Code), ("redirect_uri", loginRedirect.Address),
                ("client_id", settings.ClientId), ("client_secret", settings.ClientSecret), ("code_verifier", verifier.Verifier));
        }
        finally
        {
            isBusy = false;
            Page = AddressToType = null;
        }
    }

    /// <summary>Signs in a user who has no page, such as an account that is made on the spot: a service gives the code for it.</summary>
    /// <param name="getCode">Asks for the code with the words that a page would be given, from "?" on.</param>
    /// <param name="scope">What the token is for.</param>
    /// <param name="token">Gives up.</param>
    public async Task<AuthorizationToken> AuthenticateWithoutBrowser(Func<string, Task<string>> getCode, string scope, CancellationToken token = default)
    {
        // New ones for each account: a stranger who overhears one code must not open the next.
        var verifier = new CodeVerifier();
        var code = await getCode(Query(("client_id", settings.ClientId), ("redirect_uri", settings.RedirectUri), ("response_type", "code"),
            ("scope", scope), ("state", $"{RandomNumberGenerator.GetInt32(int.MaxValue)}"), ("code_challenge", verifier.Challenge),
            ("code_challenge_method", "S256")));
        return await GetToken(token, ("grant_type", "authorization_code"), ("code", code), ("redirect_uri", settings.RedirectUri),
            ("client_id", settings.ClientId), ("code_verifier", verifier.Verifier));
    }

    public Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token = default) =>
        current.RefreshToken.Length == 0
            // Nothing can renew it, so a user who comes with it after a refusal has to sign in anew.
            ? Task.FromException<AuthorizationToken>(new OAuthException("Refresh token is null or not granted") { Error = "invalid_grant" })
            : GetToken(token, ("grant_type", "refresh_token"), ("refresh_token", current.RefreshToken),
                ("client_id", settings.ClientId), ("client_secret", settings.ClientSecret));

    public async Task RevokeToken(AuthorizationToken current, CancellationToken token = default)
    {
        if (settings.RevokeTokenEndpoint.Length == 0) return;
        try
        {
            await Revoke(current.AccessToken, "access_token", token);
        }
        finally
        {
            // It opens the account for much longer than the other one.
            await Revoke(current.RefreshToken, "refresh_token", token);
        }
    }

    public Task<AuthorizationToken> ExchangeToken(string idToken, string deviceSecret, CancellationToken token = default) => GetToken(token,
        ("client_id", settings.ClientId), ("grant_type", "urn:ietf:params:oauth:grant-type:token-exchange"),
        ("subject_token", idToken), ("subject_token_type", "urn:ietf:params:oauth:token-type:id_token"),
        ("actor_token", deviceSecret), ("actor_token_type", "urn:x-oath:params:oauth:token-type:device-secret"),
        ("audience", settings.Audience));

    private ILoginRedirect Expect(string state)
    {
        var address = new Uri(settings.RedirectUri);
        return address.Scheme == Uri.UriSchemeHttp
            ? new LoopbackRedirect(address, settings.RedirectHtmlPage, state)
            : new DeepLinkRedirect(settings.RedirectUri, deepLinks, state);
    }

    private string AddressOf(string redirect, string challenge, string state)
    {
        var query = Query(
        [
            ("response_type", "code"), ("client_id", settings.ClientId), ("code_challenge", challenge), ("code_challenge_method", "S256"),
            ("state", state), ("redirect_uri", redirect), ("scope", string.Join(' ', settings.Scope)),
            .. settings.AdditionalAuthorizationParameters.Select(one => (one.Key, one.Value)),
        ]);
        return settings.AuthorizationEndpoint + (settings.AuthorizationEndpoint.Contains('?') ? '&' + query[1..] : query);
    }

    private static string Query(params IEnumerable<(string Name, string Value)> words) =>
        '?' + string.Join('&', words.Where(word => word.Value.Length > 0).Select(word => $"{word.Name}={Uri.EscapeDataString(word.Value)}"));

    private async Task<AuthorizationResponse> Wait(ILoginRedirect loginRedirect, CancellationToken token)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(token);
        end.CancelAfter(TimeSpan.FromSeconds(Patience));
        try
        {
            await Until(() => loginRedirect.Answer is not null, end.Token);
            return loginRedirect.Answer!;
        }
        catch (OperationCanceledException) when (!token.IsCancellationRequested && end.IsCancellationRequested)
        {
            throw new OAuthException("Nobody has come back from the page.");
        }
    }

    /// <summary>Fields without a value are not sent.</summary>
    private async Task<AuthorizationToken> GetToken(CancellationToken token, params IEnumerable<(string Name, string Value)> fields)
    {
        try
        {
            var answer = await Post(settings.TokenEndpoint, fields, token);
            if (ReadError(answer) is { Error: { Length: > 0 } refusal, Description: var why })
                throw new OAuthException($"Error : {refusal}\n{why}") { Error = refusal };
            var found = FieldJsonSerializer.Plain.Deserialize<AuthorizationToken>(answer);
            if (found is null or { AccessToken: "" }) throw new OAuthException("The server has answered without a token.");
            // When it came is told by the clock of this device, and by nobody else.
            found.IssuedAt = 0;
            return found;
        }
        catch (WebRequestException exception)
        {
            var error = ReadError(exception.Body);
            var reason = error.Description.Length > 0 ? error.Description : exception.Message;
            throw new OAuthException($"Error {exception.StatusCode} --> {reason}", exception)
            {
                Error = error.Error,
                ErrorCode = error.Code,
            };
        }
        catch (UnreadableDataException exception)
        {
            throw new OAuthException("The server has answered with something else than a token.", exception);
        }
    }

    private async Task Revoke(string secret, string kind, CancellationToken token)
    {
        if (secret.Length == 0) return;
        try
        {
            await Post(settings.RevokeTokenEndpoint, [("token", secret), ("token_type_hint", kind),
                ("client_id", settings.ClientId), ("client_secret", settings.ClientSecret)], token);
        }
        catch (WebRequestException exception)
        {
            throw new OAuthException($"Error revoking {kind} {exception.StatusCode} --> {exception.Message}", exception);
        }
    }

    /// <summary>
    /// What is sent opens the account, so it goes to the address in the settings and nowhere else. Only a clear yes counts.
    /// </summary>
    private async Task<string> Post(string address, IEnumerable<(string Name, string Value)> fields, CancellationToken token)
    {
        var answer = await web.Send(Form(address, fields), Timeout, token: token);
        return answer.StatusCode == (int)HttpStatusCode.OK
            ? answer.Text
            : throw new WebRequestException(WebFailure.Protocol, answer.StatusCode, "The server has answered with neither yes nor no.");
    }

    private HttpRequestMessage Form(string address, IEnumerable<(string Name, string Value)> fields)
    {
        var sent = fields.Where(field => field.Value.Length > 0).Select(field => KeyValuePair.Create(field.Name, field.Value));
        var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = new FormUrlEncodedContent(sent) };
        request.Headers.Add("Accept", "application/json");
        Sign?.Invoke(request);
        return request;
    }

    /// <summary>What stands before a server, and answers for it, speaks no JSON.</summary>
    private static OAuthError ReadError(string body)
    {
        try
        {
            if (body.Length <= MaxLetters && FieldJsonSerializer.Plain.Deserialize<OAuthError>(body) is { } error) return error;
        }
        catch (UnreadableDataException)
        {
        }
        return new OAuthError();
    }
}
