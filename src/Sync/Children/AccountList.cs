namespace Pawnhollow.Sync;

/// <summary>The profiles of an account, as its server has listed them.</summary>
/// <param name="Account">Id of the account.</param>
/// <param name="Profiles">The listed profiles. Add those that the account gets after the request: otherwise they count as deleted.</param>
/// <param name="Before">The profiles of the account that were on this device before the request.</param>
public sealed record AccountList(string Account, ReceivedList<IProfile> Profiles, IProfile[] Before)
{
    /// <summary>Whether the server has listed no profiles. It may have lost them for a moment.</summary>
    public bool WasEmpty { get; } = Profiles.Count == 0;
}
