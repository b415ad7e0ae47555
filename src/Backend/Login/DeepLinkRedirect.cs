/*
 * Subscribes to DeepLinks on construction, keeps the first link that matches both Address and
 * state as Answer, and listens until Dispose.
 */
namespace Pawnhollow.Backend;

/// <summary>Receives the redirect of the login page as a deep link, which the system passes to the running game.</summary>
internal sealed class DeepLinkRedirect : ILoginRedirect
{
    private readonly DeepLinks deepLinks;
    private readonly string state;

    public DeepLinkRedirect(string address, DeepLinks deepLinks, string state)
    {
        Address = address;
        (this.deepLinks, this.state) = (deepLinks, state);
        deepLinks.Opened += OnLinkOpened;
    }

    public string Address { get; }

    public AuthorizationResponse? Answer { get; private set; }

    public string LoginPage { private get; set; } = "";

    public string GetAddressToType() => LoginPage;

    /// <summary>
    /// Without this, deepLinks would keep this object reachable and go on calling it.
    /// </summary>
    public void Dispose() => deepLinks.Opened -= OnLinkOpened;

    private void OnLinkOpened(string link)
    {
        // Compares without the query, which carries the response: Address followed by
        // ?code=a&state=b still matches. Once Answer is set, later links can't replace it.
        if (Uri.TryCreate(link, UriKind.Absolute, out var found) && WithoutQuery(found) == WithoutQuery(new Uri(Address)))
            Answer ??= AuthorizationResponse.Read(found, state);
    }

    private static string WithoutQuery(Uri link) => link.GetLeftPart(UriPartial.Path);
}
