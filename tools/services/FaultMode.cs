namespace Pawnhollow.LocalServices;

/// <summary>A failure that applies to all services at once.</summary>
public enum FaultMode
{
    None,

    /// <summary>Responses arrive after <see cref="FaultInjection.Delay"/>.</summary>
    Slow,

    /// <summary>The connection is closed without a response.</summary>
    ConnectionDropped,

    /// <summary>Redirects to a maintenance page that accepts every request, including uploads.</summary>
    Redirected,

    /// <summary>Returns the login page of a captive portal, as in a hotel.</summary>
    LoginPortal,

    /// <summary>The response never ends and would fill the memory.</summary>
    TooManyBytes,

    /// <summary>A list with far too many items, in a response of normal size.</summary>
    TooManyItems,

    /// <summary>A name that is far too long, in a response of normal size.</summary>
    TooLongText,

    TooDeepNesting,

    /// <summary>Returns a number instead of the expected JSON object or list.</summary>
    WrongType,

    Truncated,

    /// <summary>Responses are valid, but the first item of each list is null.</summary>
    MissingItems,

    /// <summary>The response sends spaces forever.</summary>
    Endless,

    /// <summary>The access token is rejected.</summary>
    Unauthorized = 401,

    /// <summary>A filter blocks the request.</summary>
    Forbidden = 403,

    /// <summary>A gateway does not find the services.</summary>
    NotFound = 404,

    TooManyRequests = 429,

    ServerError = 500,
}
