namespace Pawnhollow.Backend;

/// <summary>A family account, as returned by the services.</summary>
[Stored("User")]
public sealed class ServiceUser : IUserInfo
{
    private const string StubPrefix = "stub_user_";

    [Stored("uuid")] public string Uuid { get; set; } = "";

    [Stored("name")] public string Name { get; set; } = "";

    [Stored("username")] public string UserName { get; set; } = "";

    [Stored("countryCode")] public string CountryCode { get; set; } = "";

    [Stored("primaryUsage")] public string PrimaryUsage { get; set; } = "";

    [Stored("email")] public string Email { get; set; } = "";

    [Stored("avatar")] public UserAvatar? Avatar { get; set; }

    /// <summary>Whether this is an anonymous account, created automatically for a family that has not signed up.</summary>
    public bool IsStub => UserName.StartsWith(StubPrefix, StringComparison.Ordinal);

    string IUserInfo.Id => Uuid;
}
