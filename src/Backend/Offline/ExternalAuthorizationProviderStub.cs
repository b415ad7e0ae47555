namespace Pawnhollow.Backend;

/// <summary>Gives a token of no worth: without services there is no storage to open.</summary>
public sealed class ExternalAuthorizationProviderStub(BackendStub backend, NetworkStub network)
    : BackendServiceStub(backend, network), IExternalAuthorizationProviderService
{
    public async Task<string> GetAuthorizationToken(string profileId, CancellationToken token = default)
    {
        await GetUser<IUserInfo>(token);
        return profileId;
    }
}
