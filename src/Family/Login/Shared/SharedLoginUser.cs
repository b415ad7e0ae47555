namespace Pawnhollow.Family;

/// <summary>An account that a game on this computer shares with the others.</summary>
[Stored("SharedLoginUser")]
public sealed class SharedLoginUser
{
    [Stored("username")] public string UserName { get; set; } = "";

    [Stored("uuid")] public string Uuid { get; set; } = "";

    [Stored("name")] public string Name { get; set; } = "";

    [Stored("avatar")] public UserAvatar? Avatar { get; set; }

    [Stored("oauth")] public SharedLoginOauthData? Oauth { get; set; }

    /// <summary>Name of the server environment to which the account belongs.</summary>
    [Stored("environment")] public string Environment { get; set; } = "";

    /// <summary>Written for other games. This one never reads it.</summary>
    [Stored("is_stub_user")]
    public string IsStubUserText
    {
        get => IsStubUser ? "True" : "False";
        private set => _ = value;
    }

    public bool IsStubUser => new ServiceUser { UserName = UserName }.IsStub;

    /// <summary>Returns whether the login data is complete and has not expired. The server may still refuse it.</summary>
    public bool IsValid(TimeProvider calendar) => !string.IsNullOrWhiteSpace(Uuid) && !string.IsNullOrWhiteSpace(UserName)
        && Oauth is { } oauth && !string.IsNullOrWhiteSpace(oauth.IdToken) && !string.IsNullOrWhiteSpace(oauth.DeviceSecret)
        && !HasExpired(calendar);

    public bool HasExpired(TimeProvider calendar) => Oauth is { Expires: > 0 and var end } && end < calendar.UnixMilliseconds;

    public override string ToString() => $"{UserName} ({Uuid})";
}
