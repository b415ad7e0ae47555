namespace Pawnhollow.Family;

/// <summary>What a parent wants to do about an account.</summary>
public enum AuthenticationChoice
{
    Login,
    Signup,
    Skip,
}
