namespace Pawnhollow.School;

/// <summary>What is kept of the choice between pupil, teacher and parent.</summary>
[Stored("UserTypeState")]
public sealed class UserTypeState
{
    [Stored("userType")] public UserType UserType { get; set; }
}
