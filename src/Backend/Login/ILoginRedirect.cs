namespace Pawnhollow.Backend;

/// <summary>Where the browser comes back to when the user has signed in.</summary>
internal interface ILoginRedirect : IDisposable
{
    string Address { get; }

    /// <summary>Leads to a page from an address that is as short as can be, and gives that address.</summary>
    string LeadTo(string page);

    /// <summary>What the page had to say; null as long as the browser has not come back.</summary>
    AuthorizationResponse? Answer { get; }
}
