namespace Pawnhollow.Backend;

/// <summary>What is kept of a login until the next start.</summary>
[Stored("LoginState")]
public sealed class LoginState
{
    [Stored("token")] public AuthorizationToken? Token { get; set; }

    [Stored("userInfo")] public IUserInfo? UserInfo { get; set; }
}
