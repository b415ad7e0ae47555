namespace Pawnhollow.Backend;

/// <summary>What lasts of a login.</summary>
[Stored("LoginState")]
internal sealed class LoginState
{
    [Stored("token")] public AuthorizationToken? Token { get; set; }

    [Stored("userInfo")] public IUserInfo? UserInfo { get; set; }
}
