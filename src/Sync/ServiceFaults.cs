using System.Net;
using Pawnhollow.Backend;

namespace Pawnhollow.Sync;

/// <summary>
/// Finds the <see cref="ServiceFault"/> behind an exception. All messages to users about failed services are based on it.
/// </summary>
/// <example><code>if (ServiceFaults.Of(exception) == ServiceFault.Refused) ...</code></example>
public static class ServiceFaults
{
    /// <summary>Status codes by which a service refuses a message for good. 404 is not among them: it may be temporary.</summary>
    private static readonly HttpStatusCode[] PermanentRefusals =
    [
        HttpStatusCode.BadRequest, HttpStatusCode.Forbidden, HttpStatusCode.Conflict, HttpStatusCode.RequestEntityTooLarge,
        HttpStatusCode.UnprocessableEntity,
    ];

    /// <summary>Returns the fault of an exception, or of the exceptions inside it.</summary>
    public static ServiceFault Of(Exception? failure) => failure switch
    {
        null => ServiceFault.Other,
        TimeoutException => ServiceFault.NoAnswer,
        OutdatedClientSynchronizationException => ServiceFault.OutdatedGame,
        WebRequestException { Failure: WebFailure.Connection } error => error.IsLate ? ServiceFault.NoAnswer : ServiceFault.NoConnection,
        WebRequestException response => Of((HttpStatusCode)response.StatusCode, response.IsPage),
        BackendException { InnerException: null } response => Of(response.StatusCode),
        CloudStorageBackendException { InnerException: null } response => Of(response.StatusCode),
        BackendNetworkException { InnerException: null } or CloudStorageNetworkException { InnerException: null } => ServiceFault.NoConnection,
        _ => Of(failure.InnerException),
    };

    /// <summary>
    /// Whether the service has refused a message for good, so that it is useless to send it again. False if the response was a web page,
    /// which comes from a filter, or if only the login has ended: the message can be sent after the next login.
    /// </summary>
    public static bool IsPermanent(Exception failure) => SynchronizationException.CauseOf<OAuthException>(failure) is null
        && SynchronizationException.CauseOf<WebRequestException>(failure) is { Failure: WebFailure.Protocol, IsPage: false } response
        && PermanentRefusals.Contains((HttpStatusCode)response.StatusCode);

    /// <param name="status">The status code of the response.</param>
    /// <param name="isPage">Whether the response was a web page. Then a filter may have refused the request, not the service.</param>
    private static ServiceFault Of(HttpStatusCode status, bool isPage = false) => status switch
    {
        HttpStatusCode.TooManyRequests or HttpStatusCode.BadGateway or HttpStatusCode.ServiceUnavailable or HttpStatusCode.GatewayTimeout =>
            ServiceFault.NoAnswer,
        HttpStatusCode.Forbidden or HttpStatusCode.NotFound or HttpStatusCode.Gone when !isPage => ServiceFault.Refused,
        _ => ServiceFault.Other,
    };
}
