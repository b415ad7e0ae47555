namespace Pawnhollow.Backend;

/// <summary>An account of the family, as its services tell of it.</summary>
[Stored("User")]
public sealed class ServiceUser : IUserInfo
{
    private const string StubName = "stub_user_";

    [Stored("uuid")] public string Uuid { get; set; } = "";

    [Stored("name")] public string Name { get; set; } = "";

    [Stored("username")] public string UserName { get; set; } = "";

    [Stored("countryCode")] public string CountryCode { get; set; } = "";

    /// <summary>What the account is for, such as "social".</summary>
    [Stored("primaryUsage")] public string PrimaryUsage { get; set; } = "";

    [Stored("email")] public string Email { get; set; } = "";

    [Stored("avatar")] public UserAvatar? Avatar { get; set; }

    /// <summary>Whether it was made on the spot, for a family that has not told its name.</summary>
    public bool IsStub => UserName.StartsWith(StubName, StringComparison.Ordinal);

    string IUserInfo.Id => Uuid;
}
