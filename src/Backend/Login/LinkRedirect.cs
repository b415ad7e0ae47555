namespace Pawnhollow.Backend;

/// <summary>Lets the browser come back by a link, which the system hands to the running game with the answer.</summary>
internal sealed class LinkRedirect : IRedirect
{
    private readonly Links links;
    private readonly string state;

    public LinkRedirect(string address, Links links, string state)
    {
        Address = address;
        (this.links, this.state) = (links, state);
        links.Opened += Hear;
    }

    public string Address { get; }

    public LoginAnswer? Answer { get; private set; }

    public string LeadTo(string page) => page;

    public void Dispose() => links.Opened -= Hear;

    private void Hear(string link)
    {
        if (Uri.TryCreate(link, UriKind.Absolute, out var found) && PlaceOf(found) == PlaceOf(new Uri(Address)))
            Answer ??= LoginAnswer.Read(found, state);
    }

    private static string PlaceOf(Uri link) => link.GetLeftPart(UriPartial.Path);
}
