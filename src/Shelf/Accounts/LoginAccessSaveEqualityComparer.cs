/*
 * Delegates tokens to their own comparer, so logins that differ only in ID token or device secret
 * count as equal.
 */
namespace Pawnhollow.Shelf;

/// <summary>Compares saved logins by user and token.</summary>
public sealed class LoginAccessSaveEqualityComparer : IEqualityComparer<LoginState>
{
    private readonly AuthorizationTokenEqualityComparer tokens = new();

    public bool Equals(LoginState? one, LoginState? other) =>
        one == other || (one is not null && other is not null && Equals(one.UserInfo, other.UserInfo) && tokens.Equals(one.Token, other.Token));

    /// <summary>
    /// A missing token counts as 0, so equal logins share a hash.
    /// </summary>
    public int GetHashCode(LoginState login) => HashCode.Combine(login.UserInfo, login.Token is { } token ? tokens.GetHashCode(token) : 0);
}
