namespace Pawnhollow.Family;

/// <summary>
/// Removes profiles that nobody has played or named from the anonymous account before it is merged into a parent's. Otherwise, each login would
/// add an empty profile to that account.
/// </summary>
public sealed class UnusedProfiles(IProfileManager children, IProfileService service, LocalPlayers players, FamilyLoginAccessController login, Log log)
    : IStartable
{
    public void Start() => login.Merging = Withdraw;

    /// <summary>Makes them local placeholders. Those are deleted after the login if the parent's account has other profiles.</summary>
    private async Task Withdraw()
    {
        var played = await players.Find();
        foreach (var child in children.Where(child => child.Account == login.CurrentUserId && played.All(player => player.Id != child.Id)).ToArray())
        {
            try
            {
                await service.Delete(new Profile(child.IdInAccount, ""));
            }
            catch (ServiceException exception)
            {
                log.Info($"The unused profile {child} stays in the account: {exception.GetBaseException().Message}");
            }
            child.AssignTo("");
            child.Keep(new PlaceholderFor());
            children.Update(child);
        }
    }
}
