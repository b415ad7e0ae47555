namespace Pawnhollow.Family;

/// <summary>An account that one of the games on this computer has signed in.</summary>
[Stored("SharedLoginUser")]
public sealed class SharedLoginUser
{
    [Stored("username")] public string UserName { get; set; } = "";

    [Stored("uuid")] public string Uuid { get; set; } = "";

    [Stored("name")] public string Name { get; set; } = "";

    [Stored("avatar")] public UserAvatar? Avatar { get; set; }

    [Stored("oauth")] public SharedLoginOauthData? Oauth { get; set; }

    /// <summary>The world of the family in which it lives.</summary>
    [Stored("environment")] public string Environment { get; set; } = "";

    /// <summary>For other games; this one never reads it.</summary>
    [Stored("is_stub_user")]
    public string IsStubUserText
    {
        get => IsStubUser ? "True" : "False";
        private set => _ = value;
    }

    public bool IsStubUser => new ServiceUser { UserName = UserName }.IsStub;

    /// <summary>Whether a parent can still be signed in with it.</summary>
    public bool IsValid(TimeProvider calendar) => !string.IsNullOrWhiteSpace(Uuid) && !string.IsNullOrWhiteSpace(UserName)
        && Oauth is { } oauth && !string.IsNullOrWhiteSpace(oauth.IdToken) && !string.IsNullOrWhiteSpace(oauth.DeviceSecret)
        && (oauth.Expires <= 0 || oauth.Expires >= calendar.UnixMilliseconds);

    public override string ToString() => $"{UserName} ({Uuid})";
}
