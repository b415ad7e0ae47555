namespace Pawnhollow.Family;

/// <summary>Why a parent is asked to sign in.</summary>
public enum LoginReason
{
    /// <summary>The family plays without a named account.</summary>
    NoAccount,

    /// <summary>There are profiles here whose account needs a new login.</summary>
    LoginEnded,

    /// <summary>A parent has just logged out, and another family may log in.</summary>
    LoggedOut,
}
