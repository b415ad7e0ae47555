namespace Pawnhollow.Backend;

/// <summary>The saved login, restored at the next start.</summary>
[Stored("LoginState")]
public sealed class LoginState
{
    [Stored("token")] public AuthorizationToken? Token { get; set; }

    [Stored("userInfo")] public IUserInfo? UserInfo { get; set; }
}
