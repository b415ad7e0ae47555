namespace Pawnhollow.Family;

/// <summary>
/// Finds the children who have played here without a parent's account. Their profiles join the next parent's account, unless that parent only
/// visits.
/// </summary>
public sealed class LocalPlayers(AccountSwitcher accounts, ISyncProfileManager sync, UnnamedProfiles unnamed, LoginStore store, ProfileFiles files,
    FamilyProfileEditor editor, AppSwitch apps, Catalogue content, RoutineScope routineScope)
{
    /// <summary>Longest time that a parent waits for the servers before the login, in seconds.</summary>
    private const double MaxFetchTime = 3;

    /// <summary>
    /// Whether another game may have profiles in the same anonymous account. That game is installed, or has shared the account before it was removed.
    /// </summary>
    private bool HasOtherGame => store.Data.IsFromOtherGame || content.All<LaunchpadAppItem>().Any(app => !apps.IsThisApp(app) && apps.IsInstalled(app));

    /// <summary>Whether some of them have belonged to a parent's account before. Their family may not be the one that makes a new account.</summary>
    public bool HadAccount => accounts.WithoutParent.Any(child => child.Find<FromDeletedAccount>() is { Account.Length: > 0 });

    /// <summary>
    /// Fetches the profiles of the anonymous account with their saves, because this computer may have lost some. Also finds those whose account was
    /// deleted after its login had ended. If the servers are slow, goes on in the background.
    /// </summary>
    public async Task Refresh()
    {
        var work = routineScope.Run(async () =>
        {
            await accounts.ReleaseFromDeletedAccounts();
            if (store.Data.IsStubUser) await sync.TrySynchronizeAll();
        });
        await Until(() => !work.IsRunning, MaxFetchTime);
    }

    /// <summary>
    /// Returns their profiles with the crowns. Leaves out those without a save, even if their title is shown, unless a parent has named them, the cloud
    /// has not answered or the child may have played in another game. Call <see cref="Refresh"/> before.
    /// </summary>
    public async Task<IReadOnlyList<ProfileListItem>> Find()
    {
        var found = new List<ProfileListItem>();
        foreach (var child in accounts.WithoutParent.Concat(accounts.MissingWithoutParent).ToArray())
        {
            await files.WaitFor(child);
            var crowns = files.Use(child, file => file.Progress.Status is { Save: not null } status ? status.Crowns : (int?)null);
            if (crowns is not null || !unnamed.HasDefaultName(child) || editor.FindCrowns(child) is null || MayHavePlayedElsewhere(child))
                found.Add(child.ToListItem() with { Crowns = crowns });
        }
        return found;
    }

    /// <summary>Returns whether another game may know the profile from an anonymous account, also from one that a visitor has left.</summary>
    private bool MayHavePlayedElsewhere(IProfile child) =>
        (child.Account.Length > 0 || child.Find<FromDeletedAccount>() is not null) && HasOtherGame;
}
