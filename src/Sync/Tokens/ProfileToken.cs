using System.Net;
using Pawnhollow.Backend;

namespace Pawnhollow.Sync;

/// <summary>At school each pupil has a storage of its own, whose token the user service gives to whoever is signed in.</summary>
public sealed class ProfileToken(IProfile profile, LoginToken login, IExternalAuthorizationProviderService provider) : IStorageToken
{
    public string AuthToken { get; private set; } = "";

    public bool IsRefused => login.IsRefused;

    public async Task RefreshToken(CancellationToken token = default)
    {
        if (login.HasRunOut) await login.RefreshToken(token);
        try
        {
            AuthToken = await provider.GetAuthorizationToken(profile.Id, token);
        }
        catch (BackendException exception) when (exception.StatusCode == HttpStatusCode.Unauthorized)
        {
            await login.RefreshToken(token);
            AuthToken = await provider.GetAuthorizationToken(profile.Id, token);
        }
    }
}
