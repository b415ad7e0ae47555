using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Loads the data of the signed-in user.</summary>
public interface IUserService<T> : IAuthenticable where T : IUserInfo
{
    Task<T> GetUserInfo(CancellationToken token = default);
}
