namespace Pawnhollow.School;

/// <summary>As what somebody uses the game of a school. The numbers are stored.</summary>
public enum UserType
{
    Student = 0,
    Teacher = 1,
    Parent = 2,
}
