namespace Pawnhollow.School;

/// <summary>Type of a user at school. The numbers are stored, so never change them.</summary>
public enum UserType
{
    Student = 0,
    Teacher = 1,
    Parent = 2,
}
