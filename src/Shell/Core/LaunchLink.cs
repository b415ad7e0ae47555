namespace Pawnhollow.Shell;

/// <summary>What the link says that opened the game. It comes from outside: it can only choose among those who are here.</summary>
public sealed class LaunchLink(AppInfo app)
{
    /// <summary>The game of the family that sent the child.</summary>
    public string? ReferrerApp => Find("referrerApp");

    public string? UserId => Find("userId");

    public string? ProfileId => Find("referrerProfile");

    private string? Find(string name) => app.ExtractLaunchParameter(name) is { Length: > 0 } value ? Uri.UnescapeDataString(value) : null;
}
