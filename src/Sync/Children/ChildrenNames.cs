using Pawnhollow.Core;

namespace Pawnhollow.Sync;

/// <summary>The names of those who play here, and of those who have left.</summary>
public sealed class ChildrenNames(IProfileManager children, ProfileArchive? archive = null) : IChildrenNames
{
    public IEnumerable<string> All => children.Concat(archive?.All ?? []).Select(child => child.Nickname).Distinct();
}
