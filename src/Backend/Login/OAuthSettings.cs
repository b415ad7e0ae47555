using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Endpoints and client data of an OAuth server. ToString omits the secret.</summary>
[Stored("OAuthSettings")]
public sealed record OAuthSettings : ISerializationCallbacks
{
    private const string Loopback = "http://127.0.0.1/";

    private string redirectUri = Loopback;

    /// <summary>A settings file can give the redirect address as this scheme and <see cref="redirectPath"/>.</summary>
    [Stored("customUriScheme")] private string customUriScheme = "";
    [Stored("redirectPath")] private string redirectPath = "";

    /// <summary>The stored form of <see cref="AdditionalAuthorizationParameters"/>.</summary>
    [Stored("additionalAuthorizationParameters")] private List<Parameter> parameters = [];

    /// <summary>Address of the login page.</summary>
    [Stored("authorizationEndpoint")] public string AuthorizationEndpoint { get; init; } = "";

    [Stored("tokenEndpoint")] public string TokenEndpoint { get; init; } = "";

    [Stored("revokeTokenEndpoint")] public string RevokeTokenEndpoint { get; init; } = "";

    /// <summary>Page that signs the user out in the browser.</summary>
    [Stored("sessionDestructionEndpoint")] public string SessionDestructionEndpoint { get; init; } = "";

    [Stored("clientId")] public string ClientId { get; init; } = "";

    /// <summary>Optional; not sent if empty.</summary>
    [Stored("clientSecret")] public string ClientSecret { get; init; } = "";

    [Stored("scope")] public IReadOnlyList<string> Scope { get; init; } = ["public"];

    /// <summary>OAuth audience that is sent with a single sign-on request, see <see cref="IOAuthManager.ExchangeToken"/>.</summary>
    [Stored("audience")] public string Audience { get; init; } = "";

    /// <summary>
    /// Address to which the login page redirects. A loopback address without a port uses port 12345, or a free one if that is taken. Any
    /// scheme other than http is received as a deep link.
    /// </summary>
    [Stored("redirectUri")]
    public string RedirectUri
    {
        get => redirectUri;
        init => redirectUri = value.Length > 0 ? value : Loopback;
    }

    /// <summary>Additional query parameters for the login page, such as the language. They may change between logins.</summary>
    public Dictionary<string, string> AdditionalAuthorizationParameters { get; init; } = [];

    /// <summary>HTML page that the browser shows after a redirect to the loopback address.</summary>
    public string RedirectHtmlPage { get; set; } = "<!doctype html><title>Pawnhollow</title><p>You can go back to the game now.</p>";

    public bool IsOnline => AuthorizationEndpoint.Length > 0;

    void ISerializationCallbacks.BeforeWriting()
    {
        customUriScheme = redirectPath = "";
        parameters = [.. AdditionalAuthorizationParameters.Select(entry => new Parameter(entry.Key, entry.Value))];
    }

    void ISerializationCallbacks.AfterReading()
    {
        if (customUriScheme.Length > 0 && redirectPath.Length > 0 && redirectUri == Loopback) redirectUri = $"{customUriScheme}://{redirectPath}";
        customUriScheme = redirectPath = "";
        foreach (var (key, value) in parameters) AdditionalAuthorizationParameters[key] = value;
        parameters = [];
    }

    public override string ToString() => $"{nameof(OAuthSettings)} ({AuthorizationEndpoint})";

    private sealed record Parameter([property: Stored("key")] string Key, [property: Stored("value")] string Value);
}
