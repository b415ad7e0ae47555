namespace Pawnhollow.Backend;

/// <summary>Returns a dummy token: without services there is no cloud storage.</summary>
public sealed class ExternalAuthorizationProviderStub(BackendStub backend, NetworkStub network)
    : BackendServiceStub(backend, network), IExternalAuthorizationProviderService
{
    public async Task<string> GetAuthorizationToken(string profileId, CancellationToken token = default)
    {
        await GetUser<IUserInfo>(token);
        return profileId;
    }
}
