namespace Pawnhollow.School;

[Stored("UserTypeState")]
public sealed class UserTypeState
{
    [Stored("userType")] public UserType UserType { get; set; }
}
