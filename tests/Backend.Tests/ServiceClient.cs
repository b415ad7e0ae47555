/*
 * Logs a user in by the OAuth code flow with PKCE and then sends requests with the token it got.
 * LogIn calls the authorization endpoint, takes the code from the redirect and passes it to
 * RedeemCode, which stores the token through UseToken in the default headers of the HttpClient.
 * Request wraps Send for JSON bodies and answers, while Send returns the bare response to tests
 * that need its headers. An instance holds one token at a time, so tests with several users need
 * several instances.
 */
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Text;
using System.Text.Json.Nodes;
using System.Web;
using Pawnhollow.Backend;

namespace Pawnhollow.Tests;

/// <summary>Sends requests to the services as any client would, for one user.</summary>
public sealed class ServiceClient : IDisposable
{
    // A matching pair of PKCE verifier and challenge.
    private const string Verifier = "dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk";
    /// <summary>
    /// The server gets this with the login and the verifier only when the code is redeemed. It then
    /// hashes the verifier and compares, so the two constants can only be changed together.
    /// </summary>
    private const string Challenge = "E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM";
    /// <summary>
    /// Sent with the login and again with the code, because OAuth requires the same address both
    /// times. Nothing has to listen there, as redirects are not followed.
    /// </summary>
    private const string Back = "http://127.0.0.1/";

    /// <summary>
    /// LogIn reads the code from the Location header, which would be lost if the redirect were
    /// followed. Without cookies, the token alone tells the services who is asking.
    /// </summary>
    private readonly HttpClient client = new(new SocketsHttpHandler { AllowAutoRedirect = false, UseCookies = false });

    public static string LoginQuery(OAuthSettings login) =>
        $"?response_type=code&client_id={login.ClientId}&code_challenge={Challenge}&code_challenge_method=S256"
        + $"&state=1&redirect_uri={Back}&scope=openid%20device_sso";

    public static async Task<ServiceClient> LogIn(OAuthSettings login, string person)
    {
        var serviceClient = new ServiceClient();
        using var answer = await serviceClient.client.GetAsync($"{login.AuthorizationEndpoint}{LoginQuery(login)}&person={person}");
        await serviceClient.RedeemCode(login, HttpUtility.ParseQueryString(answer.Headers.Location!.Query)["code"]!);
        return serviceClient;
    }

    /// <summary>Exchanges the code for a token, and uses that for all later requests.</summary>
    public async Task RedeemCode(OAuthSettings login, string code)
    {
        using var answer = await client.PostAsync(login.TokenEndpoint, new FormUrlEncodedContent(new Dictionary<string, string>
        {
            ["grant_type"] = "authorization_code",
            ["code"] = code,
            ["redirect_uri"] = Back,
            ["client_id"] = login.ClientId,
            ["code_verifier"] = Verifier,
        }));
        // A refused code throws before UseToken is reached, so the client keeps the token it had.
        UseToken((string)(await answer.EnsureSuccessStatusCode().Content.ReadFromJsonAsync<JsonNode>())!["access_token"]!);
    }

    public void UseToken(string token) => client.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", token);

    /// <summary>Returns the status and the body, parsed if it is JSON.</summary>
    public async Task<(int Status, JsonNode? Json, string Text)> Request(string method, string address, object? body = null,
        params (string Name, string Value)[] headers)
    {
        using var answer = await Send(method, address, body is null ? null : JsonContent.Create(body), headers);
        var text = await answer.Content.ReadAsStringAsync();
        // Only the first character decides whether the body is parsed. A bare token or an empty
        // body leaves Json null and is found in Text.
        return ((int)answer.StatusCode, text.StartsWith('{') || text.StartsWith('[') ? JsonNode.Parse(text) : null, text);
    }

    public Task<HttpResponseMessage> Send(string method, string address, HttpContent? content = null,
        params (string Name, string Value)[] headers)
    {
        var request = new HttpRequestMessage(new HttpMethod(method), address) { Content = content };
        foreach (var (name, value) in headers)
        {
            // HttpClient keeps headers such as content-md5 with the content, and the request
            // headers refuse them. Whoever passes one must therefore pass content, too.
            if (!request.Headers.TryAddWithoutValidation(name, value)) request.Content!.Headers.TryAddWithoutValidation(name, value);
        }
        return client.SendAsync(request);
    }

    public static ByteArrayContent File(string text) =>
        new(Encoding.UTF8.GetBytes(text)) { Headers = { ContentType = new("application/octet-stream") } };

    public void Dispose() => client.Dispose();
}
