using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>A pupil, as stored by the user service.</summary>
[Stored("UserStudentInfo")]
public sealed record UserStudentInfo : IUserInfo, IHasId
{
    [Stored("id")] public string Id { get; init; } = "";

    [Stored("identifier")] public string UserName { get; init; } = "";
}
