using Pawnhollow.Backend;

namespace Pawnhollow.Sync;

/// <summary>
/// The storage token of one pupil. At school each pupil has their own storage, and the user service issues its token to the signed-in user.
/// </summary>
public sealed class ProfileToken(IProfile profile, LoginToken login, IExternalAuthorizationProviderService provider) : IStorageToken
{
    public string AuthToken { get; private set; } = "";

    public bool IsRefused => login.IsRefused;

    public async Task RefreshToken(CancellationToken token = default) =>
        AuthToken = await login.Ask(() => provider.GetAuthorizationToken(profile.Id, token), token);
}
