using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Knows who is signed in.</summary>
public interface IUserService<T> : IAuthenticable where T : IUserInfo
{
    Task<T> GetUserInfo(CancellationToken token = default);
}
