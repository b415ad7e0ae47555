namespace Pawnhollow.Backend;

/// <summary>Lets the browser come back by a link, which the system hands to the running game with the answer.</summary>
internal sealed class DeepLinkRedirect : ILoginRedirect
{
    private readonly DeepLinks deepLinks;
    private readonly string state;

    public DeepLinkRedirect(string address, DeepLinks deepLinks, string state)
    {
        Address = address;
        (this.deepLinks, this.state) = (deepLinks, state);
        deepLinks.Opened += Hear;
    }

    public string Address { get; }

    public AuthorizationResponse? Answer { get; private set; }

    public string LeadTo(string page) => page;

    public void Dispose() => deepLinks.Opened -= Hear;

    private void Hear(string link)
    {
        if (Uri.TryCreate(link, UriKind.Absolute, out var found) && PlaceOf(found) == PlaceOf(new Uri(Address)))
            Answer ??= AuthorizationResponse.Read(found, state);
    }

    private static string PlaceOf(Uri link) => link.GetLeftPart(UriPartial.Path);
}
