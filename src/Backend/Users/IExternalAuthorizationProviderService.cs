using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Provides the token for the cloud storage of a pupil.</summary>
public interface IExternalAuthorizationProviderService : IAuthenticable
{
    Task<string> GetAuthorizationToken(string profileId, CancellationToken token = default);
}
