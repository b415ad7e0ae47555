namespace Pawnhollow.Family;

/// <summary>
/// What the link says that opened the game, or the last one with which another game sent a child into the running one. It comes from outside: it
/// can only choose among those who are here.
/// </summary>
public sealed class LaunchLink(Game game)
{
    private string address = game.DeepLinks.First ?? "";

    public string? UserId => Find(DeepLinkParameters.UserId);

    public string? ProfileId => Find(DeepLinkParameters.ReferrerProfile);

    /// <summary>Whether another game has sent the child here, to play at once.</summary>
    public bool HasReferrer => IsReferral(address);

    /// <summary>In which world a tester wants to play.</summary>
    public string? TestDomain => IsTester ? Find(DeepLinkParameters.TestDomain) : null;

    /// <summary>Whether a tester wants to play as if this were the only game on the computer.</summary>
    public bool BypassesSharedLogin => IsTester && string.Equals(Find(DeepLinkParameters.BypassSharedLoginStorage), "true", StringComparison.OrdinalIgnoreCase);

    public bool IsTester => TesterMode.IsEnabled(game);

    /// <summary>Whether another game sends a child by this link. Other links come back from a login, or are for testers.</summary>
    public static bool IsReferral(string link) => AppInfo.ExtractParameter(link, DeepLinkParameters.ReferrerApp) is not null;

    /// <summary>Takes another link, which counts from now on.</summary>
    public void Follow(string link) => address = link;

    private string? Find(string name) => AppInfo.ExtractParameter(address, name) is { Length: > 0 } value ? Uri.UnescapeDataString(value) : null;
}
