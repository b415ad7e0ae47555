/*
 * Describes a teacher or parent, with a display name computed from the stored first and last name
 * at each access.
 */
namespace Pawnhollow.Backend;

/// <summary>A teacher or a parent.</summary>
[Stored("UserTeacherInfo")]
public sealed record UserTeacherInfo : IUserInfo
{
    [Stored("id")] public string Id { get; init; } = "";

    [Stored("first_name")] public string FirstName { get; init; } = "";

    [Stored("last_name")] public string LastName { get; init; } = "";

    [Stored("email")] public string Email { get; init; } = "";

    /// <summary>
    /// Trim drops the space left by a missing part: "" and "Smith" give "Smith".
    /// </summary>
    public string FullName => $"{FirstName} {LastName}".Trim();

    public string UserName => FullName;
}
