using Pawnhollow.Backend;

namespace Pawnhollow.Sync;

/// <summary>At school each pupil has a storage of its own, whose token the user service gives to the user who is signed in.</summary>
public sealed class ProfileToken(IProfile profile, LoginToken login, IExternalAuthorizationProviderService provider) : IStorageToken
{
    public string AuthToken { get; private set; } = "";

    public bool IsRefused => login.IsRefused;

    public async Task RefreshToken(CancellationToken token = default) =>
        AuthToken = await login.Ask(() => provider.GetAuthorizationToken(profile.Id, token), token);
}
