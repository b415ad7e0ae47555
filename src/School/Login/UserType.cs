namespace Pawnhollow.School;

/// <summary>Whether a pupil, a teacher or a parent uses the game of a school. The numbers are stored.</summary>
public enum UserType
{
    Student = 0,
    Teacher = 1,
    Parent = 2,
}
