namespace Pawnhollow.Backend;

/// <summary>Receives the redirect that ends a login in the browser.</summary>
internal interface ILoginRedirect : IDisposable
{
    string Address { get; }

    /// <summary>Returns an address that opens <paramref name="page"/>, as short as possible, because the user has to type it.</summary>
    string GetUrl(string page);

    /// <summary>The response of the login page; null until the browser has returned.</summary>
    AuthorizationResponse? Answer { get; }
}
