namespace Pawnhollow.Family;

/// <summary>A parent's answer when asked to sign in.</summary>
public enum AuthenticationChoice
{
    Login,
    Signup,
    Skip,
}
