namespace Pawnhollow.Shelf;

public static class UserTeacherInfoExtensions
{
    /// <summary>Returns a copy with another name: the first word becomes the first name, the second one the last name.</summary>
    public static UserTeacherInfo WithUserName(this UserTeacherInfo teacher, string name)
    {
        var words = name.Trim(' ').Split(' ');
        return teacher with { FirstName = words[0], LastName = words.ElementAtOrDefault(1) ?? "" };
    }
}
