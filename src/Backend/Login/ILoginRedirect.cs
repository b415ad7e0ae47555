namespace Pawnhollow.Backend;

/// <summary>Receives the redirect that ends a login in the browser.</summary>
internal interface ILoginRedirect : IDisposable
{
    string Address { get; }

    /// <summary>Address of the login page.</summary>
    string LoginPage { set; }

    /// <summary>Returns an address that opens the login page, as short as possible, because the user has to type it.</summary>
    string GetAddressToType();

    /// <summary>The response of the login page; null until the browser has returned.</summary>
    AuthorizationResponse? Answer { get; }
}
