namespace Pawnhollow.School;

/// <summary>What lasts of a choice between pupil, teacher and parent.</summary>
[Stored("UserTypeState")]
public sealed class UserTypeState
{
    [Stored("userType")] public UserType UserType { get; set; }
}
