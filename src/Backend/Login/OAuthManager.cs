using System.Net;
using System.Security.Cryptography;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>
/// OAuth client for school and family: authorization code flow with PKCE in the browser. Failures end in an <see cref="OAuthException"/>,
/// and every wait has a timeout.
/// </summary>
public sealed class OAuthManager(OAuthSettings settings, WebRequests web, Browser browser, DeepLinks deepLinks) : IOAuthManager
{
    private const int MaxErrorLength = 2000;

    /// <summary>Timeout for the user on the login page. An abandoned login must not block the next one.</summary>
    private static readonly TimeSpan LoginTimeout = TimeSpan.FromMinutes(15);

    /// <summary>Whether a login is running, including the token request after the browser has returned.</summary>
    private bool isBusy;

    public OAuthSettings Settings => settings;

    public string? Page { get; private set; }

    public string? AddressToType { get; private set; }

    /// <summary>The "state" parameters of all logins so far. The page of a cancelled one may still be open in the browser.</summary>
    public string[] EarlierStates { get; set; } = [];

    /// <summary>Adds data that the server requires, such as the name of the app, to each request.</summary>
    public Action<HttpRequestMessage>? PrepareRequest { get; init; }

    /// <summary>Timeout of each request to the server, in seconds.</summary>
    public double Timeout { get; set; } = 10;

    public async Task<AuthorizationToken> Authenticate(CancellationToken token = default)
    {
        if (isBusy) throw new LoginException("A login is already in progress.");
        var verifier = new CodeVerifier();
        var state = RandomNumberGenerator.GetHexString(32, lowercase: true);
        using var loginRedirect = CreateRedirect(state);
        isBusy = true;
        try
        {
            Page = BuildPageAddress(loginRedirect.Address, verifier.Challenge, state);
            loginRedirect.LoginPage = Page;
            if (!await browser.Open(Page)) AddressToType = loginRedirect.GetAddressToType();
            var response = await WaitForResponse(loginRedirect, token);
            Page = AddressToType = null;
            if (response.Code.Length == 0)
                throw new OAuthException($"The login page returned an error: {response.Error}") { IsAbandoned = response.Error == "access_denied" };
            return await GetToken(token, ("grant_type", "authorization_code"), ("code", response.Code), ("redirect_uri", loginRedirect.Address),
                ("client_id", settings.ClientId), ("client_secret", settings.ClientSecret), ("code_verifier", verifier.Verifier));
        }
        finally
        {
            isBusy = false;
            Page = AddressToType = null;
            EarlierStates = [.. EarlierStates, state];
        }
    }

    /// <summary>
    /// Signs in without the login page, such as to an anonymous account that was just created. A service supplies the authorization code.
    /// </summary>
    /// <param name="getCode">Requests the code. Receives the query string of the authorization request, starting with "?".</param>
    /// <param name="scope">OAuth scope of the token.</param>
    /// <param name="token">Cancels the login.</param>
    public async Task<AuthorizationToken> AuthenticateWithoutBrowser(Func<string, Task<string>> getCode, string scope, CancellationToken token = default)
    {
        // Use a new verifier for each account: an intercepted code must not give access to the next one.
        var verifier = new CodeVerifier();
        var code = await getCode(Query(("client_id", settings.ClientId), ("redirect_uri", settings.RedirectUri), ("response_type", "code"),
            ("scope", scope), ("state", $"{RandomNumberGenerator.GetInt32(int.MaxValue)}"), ("code_challenge", verifier.Challenge),
            ("code_challenge_method", "S256")));
        return await GetToken(token, ("grant_type", "authorization_code"), ("code", code), ("redirect_uri", settings.RedirectUri),
            ("client_id", settings.ClientId), ("code_verifier", verifier.Verifier));
    }

    public Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token = default) =>
        current.RefreshToken.Length == 0
            // Report it as rejected: without a refresh token the user has to sign in again.
            ? Task.FromException<AuthorizationToken>(new OAuthException("The login has no refresh token.") { Error = "invalid_grant" })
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
            // Revoke the refresh token even if the first call failed: it is valid for much longer than the access token.
            await Revoke(current.RefreshToken, "refresh_token", token);
        }
    }

    public Task<AuthorizationToken> ExchangeToken(string idToken, string deviceSecret, CancellationToken token = default) => GetToken(token,
        ("client_id", settings.ClientId), ("grant_type", "urn:ietf:params:oauth:grant-type:token-exchange"),
        ("subject_token", idToken), ("subject_token_type", "urn:ietf:params:oauth:token-type:id_token"),
        ("actor_token", deviceSecret), ("actor_token_type", "urn:x-oath:params:oauth:token-type:device-secret"),
        ("audience", settings.Audience));

    private ILoginRedirect CreateRedirect(string state)
    {
        var address = new Uri(settings.RedirectUri);
        return address.Scheme == Uri.UriSchemeHttp
            ? new LoopbackRedirect(address, settings.RedirectHtmlPage, state, EarlierStates)
            : new DeepLinkRedirect(settings.RedirectUri, deepLinks, state);
    }

    private string BuildPageAddress(string redirect, string challenge, string state)
    {
        var query = Query(
        [
            ("response_type", "code"), ("client_id", settings.ClientId), ("code_challenge", challenge), ("code_challenge_method", "S256"),
            ("state", state), ("redirect_uri", redirect), ("scope", string.Join(' ', settings.Scope)),
            .. settings.AdditionalAuthorizationParameters.Select(parameter => (parameter.Key, parameter.Value)),
        ]);
        return settings.AuthorizationEndpoint + (settings.AuthorizationEndpoint.Contains('?') ? '&' + query[1..] : query);
    }

    private static string Query(params IEnumerable<(string Name, string Value)> parameters) =>
        '?' + string.Join('&', parameters.Where(parameter => parameter.Value.Length > 0)
            .Select(parameter => $"{parameter.Name}={Uri.EscapeDataString(parameter.Value)}"));

    private async Task<AuthorizationResponse> WaitForResponse(ILoginRedirect loginRedirect, CancellationToken token)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(token);
        end.CancelAfter(LoginTimeout);
        try
        {
            await Until(() => loginRedirect.Answer is not null, end.Token);
            return loginRedirect.Answer!;
        }
        catch (OperationCanceledException) when (!token.IsCancellationRequested && end.IsCancellationRequested)
        {
            throw new OAuthException("The login timed out: the browser did not return from the login page.") { IsAbandoned = true };
        }
    }

    /// <summary>Requests a token. Omits fields without a value.</summary>
    private async Task<AuthorizationToken> GetToken(CancellationToken token, params IEnumerable<(string Name, string Value)> fields)
    {
        try
        {
            var answer = await Post(settings.TokenEndpoint, fields, token);
            if (ReadError(answer) is { Error: { Length: > 0 } code, Description: var description })
                throw new OAuthException($"Error : {code}\n{description}") { Error = code };
            var found = ReadToken(answer);
            if (found is null or { AccessToken: "" }) throw new OAuthException("The server has answered without a token.");
            // Ignore the server's time: the token's age is measured by the clock of this device.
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
            throw new OAuthException("The response of the token endpoint can't be parsed.", exception);
        }
    }

    /// <summary>
    /// Reads a token response. Ignores unreadable values that no login needs, because servers send them in different formats. Throws if
    /// anything else is damaged.
    /// </summary>
    private static AuthorizationToken? ReadToken(string answer)
    {
        var unreadable = new List<string>();
        var found = FieldJsonSerializer.Untyped.Salvage<AuthorizationToken>(answer, unreadable.Add);
        return unreadable.Except(["expires_in", "issued_at", "scope", "token_type"]).FirstOrDefault() is { } part
            ? throw new UnreadableDataException($"Can't read {part}.")
            : found;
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

    /// <summary>Posts a form that contains secrets, so it follows no redirect. Any status other than 200 is an error.</summary>
    private async Task<string> Post(string address, IEnumerable<(string Name, string Value)> fields, CancellationToken token)
    {
        var answer = await web.Send(Form(address, fields), Timeout, token: token);
        return answer.StatusCode == (int)HttpStatusCode.OK
            ? answer.Text
            : throw new WebRequestException(WebFailure.Protocol, answer.StatusCode, "Expected status 200.");
    }

    private HttpRequestMessage Form(string address, IEnumerable<(string Name, string Value)> fields)
    {
        var sent = fields.Where(field => field.Value.Length > 0).Select(field => KeyValuePair.Create(field.Name, field.Value));
        var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = new FormUrlEncodedContent(sent) };
        request.Headers.Add("Accept", "application/json");
        PrepareRequest?.Invoke(request);
        return request;
    }

    /// <summary>
    /// Parses an OAuth error response. Returns an empty error if the body is not JSON, such as the error page of a proxy.
    /// </summary>
    private static OAuthError ReadError(string body)
    {
        try
        {
            if (body.Length <= MaxErrorLength && FieldJsonSerializer.Untyped.Deserialize<OAuthError>(body) is { } error) return error;
        }
        catch (UnreadableDataException)
        {
        }
        return new OAuthError();
    }
}
