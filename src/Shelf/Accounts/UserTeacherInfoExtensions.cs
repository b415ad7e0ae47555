namespace Pawnhollow.Shelf;

public static class UserTeacherInfoExtensions
{
    /// <summary>The same teacher, called by another name: its first word is the first name, the second one the last name.</summary>
    public static UserTeacherInfo WithUserName(this UserTeacherInfo teacher, string name)
    {
        var words = name.Trim(' ').Split(' ');
        return teacher with { FirstName = words[0], LastName = words.ElementAtOrDefault(1) ?? "" };
    }
}
