using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Gives the token that opens the storage of one pupil.</summary>
public interface IExternalAuthorizationProviderService : IAuthenticable
{
    Task<string> GetAuthorizationToken(string profileId, CancellationToken token = default);
}
