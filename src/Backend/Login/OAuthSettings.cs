using Newtonsoft.Json.Linq;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Where people sign in, and as which client the game asks them to. ToString leaves out the secret.</summary>
[Stored("OAuthSettings")]
public sealed record OAuthSettings : ISerializationCallbacks
{
    private const string ThisMachine = "http://127.0.0.1/";

    private string redirectUri = ThisMachine;

    /// <summary>With <see cref="redirectPath"/>, how older settings files tell where the browser comes back to.</summary>
    [Stored("customUriScheme")] private string customUriScheme = "";
    [Stored("redirectPath")] private string redirectPath = "";

    /// <summary>What the page is told, as it stands in the file: a list of keys and values, or an object with a member for each.</summary>
    [Stored("additionalAuthorizationParameters")] private JToken? parameters;

    /// <summary>The page on which people sign in.</summary>
    [Stored("authorizationEndpoint")] public string AuthorizationEndpoint { get; init; } = "";

    [Stored("tokenEndpoint")] public string TokenEndpoint { get; init; } = "";

    [Stored("revokeTokenEndpoint")] public string RevokeTokenEndpoint { get; init; } = "";

    /// <summary>The page that makes the browser forget who has signed in there.</summary>
    [Stored("sessionDestructionEndpoint")] public string SessionDestructionEndpoint { get; init; } = "";

    [Stored("clientId")] public string ClientId { get; init; } = "";

    /// <summary>Sent only when there is one.</summary>
    [Stored("clientSecret")] public string ClientSecret { get; init; } = "";

    [Stored("scope")] public IReadOnlyList<string> Scope { get; init; } = ["public"];

    /// <summary>For whom a token is meant that another game of the family gets in exchange.</summary>
    [Stored("audience")] public string Audience { get; init; } = "";

    /// <summary>
    /// Where the browser comes back to. The address of this machine without a port means 12345, or a free one when that is taken; with another
    /// scheme than http the system hands it to the game as a link.
    /// </summary>
    [Stored("redirectUri")]
    public string RedirectUri
    {
        get => redirectUri;
        init => redirectUri = value;
    }

    /// <summary>What else the page is told, such as the language. It may change from login to login.</summary>
    public Dictionary<string, string> AdditionalAuthorizationParameters { get; init; } = [];

    /// <summary>What the browser shows at the end, when it has come back to this machine.</summary>
    public string RedirectHtmlPage { get; set; } = "<!doctype html><title>Pawnhollow</title><p>You can go back to the game now.</p>";

    /// <summary>Whether there is a server to sign in at.</summary>
    public bool IsOnline => AuthorizationEndpoint.Length > 0;

    void ISerializationCallbacks.BeforeWriting()
    {
        customUriScheme = redirectPath = "";
        parameters = new JArray(AdditionalAuthorizationParameters.Select(one => new JObject { ["key"] = one.Key, ["value"] = one.Value }));
    }

    void ISerializationCallbacks.AfterReading()
    {
        if (customUriScheme.Length > 0 && redirectPath.Length > 0 && redirectUri is "" or ThisMachine) redirectUri = $"{customUriScheme}://{redirectPath}";
        customUriScheme = redirectPath = "";
        var told = parameters is JObject members
            ? members.Properties().Select(one => (Key: one.Name, one.Value))
            : (parameters ?? new JArray()).Select(one => (Key: (string)one["key"]!, Value: one["value"]!));
        foreach (var (key, value) in told) AdditionalAuthorizationParameters[key] = (string)value!;
        parameters = null;
    }

    public override string ToString() => $"{nameof(OAuthSettings)} ({AuthorizationEndpoint})";
}
