namespace Pawnhollow.School;

/// <summary>Stored state of <see cref="UserTypeManager"/>.</summary>
[Stored("UserTypeState")]
public sealed class UserTypeState
{
    [Stored("userType")] public UserType UserType { get; set; }
}
