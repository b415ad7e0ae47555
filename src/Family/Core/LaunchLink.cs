namespace Pawnhollow.Family;

/// <summary>
/// The link that has opened the game, or the last one with which another game has sent a child here. It comes from outside, so it can only
/// select profiles and accounts that exist here. It counts for one launch, or for the moment when it reaches the running game.
/// </summary>
public sealed class LaunchLink(Game game)
{
    private string address = game.DeepLinks.First ?? "";

    public string? UserId => Find(DeepLinkParameters.UserId);

    public string? ProfileId => Find(DeepLinkParameters.ReferrerProfile);

    /// <summary>Identifier of the game whose link has opened this one. Null if no game has.</summary>
    public string? ReferrerApp => Find(DeepLinkParameters.ReferrerApp);

    /// <summary>Whether the link of another game has opened this one, so that the child can play at once.</summary>
    public bool HasReferrer => IsReferral(address);

    /// <summary>Name of the environment that a tester has selected.</summary>
    public string? TestDomain => IsTester ? Find(DeepLinkParameters.TestDomain) : null;

    /// <summary>Whether a tester wants this game to share no accounts with other games on the computer.</summary>
    public bool BypassesSharedLogin => IsTester && string.Equals(Find(DeepLinkParameters.BypassSharedLoginStorage), "true", StringComparison.OrdinalIgnoreCase);

    public bool IsTester => TesterMode.IsEnabled(game);

    /// <summary>Returns the profile that the link names, or null. Two accounts can have profiles with the same id, so the account must match, too.</summary>
    public IProfile? FindProfile(IEnumerable<IProfile> children) => ProfileId is not { } id ? null
        : children.FirstOrDefault(child => child.IdInAccount == id && (UserId is not { } account || child.Account == account));

    /// <summary>Returns whether another game sends a child with this link. Other links come from a login page or are for testers.</summary>
    public static bool IsReferral(string link) => AppInfo.ExtractParameter(link, DeepLinkParameters.ReferrerApp) is not null;

    /// <summary>Replaces the current link.</summary>
    public void Follow(string link) => address = link;

    /// <summary>Removes the link, so that a later launch does not follow it again.</summary>
    public void Clear() => address = "";

    private string? Find(string name) => AppInfo.ExtractParameter(address, name) is { Length: > 0 } value ? Uri.UnescapeDataString(value) : null;
}
