/*
 * Requests a pupil's token with a GET to profiles/{id}/token and returns the response text
 * unparsed, so an empty response raises no 404 here.
 */
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <inheritdoc cref="IExternalAuthorizationProviderService"/>
public sealed class ExternalAuthorizationProviderService(string endPoint, WebRequests web)
    : BackendService(endPoint, web), IExternalAuthorizationProviderService
{
    public Task<string> GetAuthorizationToken(string profileId, CancellationToken token = default) =>
        Ask(HttpMethod.Get, null, token, "profiles", profileId, "token");
}
