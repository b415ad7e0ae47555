namespace Pawnhollow.Sync;

/// <summary>The nicknames of all profiles on this device, also of archived ones.</summary>
public sealed class ChildrenNames(IProfileManager profiles, ProfileArchive? archive = null) : IChildrenNames
{
    public IEnumerable<string> All => profiles.Concat(archive?.All ?? []).Select(profile => profile.Nickname).Distinct();
}
