using System.Net;
using Pawnhollow.Backend;

namespace Pawnhollow.Sync;

/// <summary>Names the fault of a service. All that people read about it is made from this.</summary>
/// <example><code>if (ServiceFaults.Of(exception) == ServiceFault.Refused) ...</code></example>
public static class ServiceFaults
{
    /// <summary>Answers by which a service says that it will never take what was sent. What is not found may only be away today.</summary>
    private static readonly HttpStatusCode[] Never =
    [
        HttpStatusCode.BadRequest, HttpStatusCode.Forbidden, HttpStatusCode.Conflict, HttpStatusCode.RequestEntityTooLarge,
        HttpStatusCode.UnprocessableEntity,
    ];

    /// <summary>The fault to which a failure goes back, however deep that lies.</summary>
    public static ServiceFault Of(Exception? failure) => failure switch
    {
        null => ServiceFault.Other,
        TimeoutException => ServiceFault.NoAnswer,
        WebRequestException { Failure: WebFailure.Connection } silence => silence.IsLate ? ServiceFault.NoAnswer : ServiceFault.NoConnection,
        WebRequestException answer => Of((HttpStatusCode)answer.StatusCode, answer.IsPage),
        BackendException { InnerException: null } answer => Of(answer.StatusCode),
        CloudStorageBackendException { InnerException: null } answer => Of(answer.StatusCode),
        BackendNetworkException { InnerException: null } or CloudStorageNetworkException { InnerException: null } => ServiceFault.NoConnection,
        _ => Of(failure.InnerException),
    };

    /// <summary>
    /// Whether the service has refused for ever what was sent to it. A page is the answer of a filter, and when only the login has ended, it can be
    /// sent with the next one.
    /// </summary>
    public static bool IsForEver(Exception failure) => SynchronizationException.CauseOf<OAuthException>(failure) is null
        && SynchronizationException.CauseOf<WebRequestException>(failure) is { Failure: WebFailure.Protocol, IsPage: false } answer
        && Never.Contains((HttpStatusCode)answer.StatusCode);

    /// <param name="status">What was answered.</param>
    /// <param name="isPage">Whether it was a page for people: then a filter may have said no, and not the service.</param>
    private static ServiceFault Of(HttpStatusCode status, bool isPage = false) => status switch
    {
        HttpStatusCode.TooManyRequests or HttpStatusCode.BadGateway or HttpStatusCode.ServiceUnavailable or HttpStatusCode.GatewayTimeout => ServiceFault.NoAnswer,
        HttpStatusCode.Forbidden or HttpStatusCode.NotFound or HttpStatusCode.Gone when !isPage => ServiceFault.Refused,
        _ => ServiceFault.Other,
    };
}
