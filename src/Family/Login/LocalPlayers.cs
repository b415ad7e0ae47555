namespace Pawnhollow.Family;

/// <summary>
/// Finds the children who have played here without a parent's account. Their profiles join the next parent's account, unless that parent only
/// visits.
/// </summary>
public sealed class LocalPlayers(AccountSwitcher accounts, ProfileFiles files)
{
    /// <summary>Returns their profiles with the crowns. A profile without a save is left out, even if its title is shown.</summary>
    public async Task<IReadOnlyList<ProfileListItem>> Find()
    {
        var found = new List<ProfileListItem>();
        foreach (var child in accounts.WithoutParent.ToArray())
        {
            await files.WaitFor(child);
            if (files.Use(child, file => file.Progress.Status is { Save: not null } status ? status.Crowns : (int?)null) is { } crowns)
                found.Add(child.ToListItem() with { Crowns = crowns });
        }
        return found;
    }
}
