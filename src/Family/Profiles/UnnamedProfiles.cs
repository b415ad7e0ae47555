using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Tells which profiles no parent has named. Siblings may begin to play with such a profile on two computers.</summary>
public sealed class UnnamedProfiles(IProfileManager children, ProfileFiles files, Texts texts, Lazy<IProfileService> service)
{
    /// <summary>Name of a profile until a parent enters another one, in the current language.</summary>
    public string DefaultName => texts.Get("default_child_profile_name");

    private string[] DefaultNames => texts.Get("default_child_profile_names").Split(", ");

    /// <summary>
    /// Returns whether a profile has the default name of any language. It may have got a number from <see cref="DuplicateProfileRenamer"/>.
    /// </summary>
    public bool HasDefaultName(IProfile profile) => IsDefaultName(profile.Nickname);

    /// <summary>Returns whether nobody has played the profile on this computer, named it or chosen its avatar.</summary>
    public bool IsFree(IProfile profile) => HasDefaultName(profile) && profile.Find<UnsentChange>() is null
        && files.Use(profile, file => file.Progress.Status.Save is null);

    /// <summary>
    /// Returns whether two games that were begun separately are those of one child: the profile had its present name at the last crown of both. Also asks
    /// the account for that name, because a parent may have corrected a wrong one on another computer.
    /// </summary>
    /// <param name="here">The <see cref="PlayerCode"/> of the name on this device.</param>
    /// <param name="there">The same for the other device.</param>
    public async Task<bool> IsSamePlayer(IProfile profile, int here, int there)
    {
        if (here != there || here != PlayerCode.Of(profile.Nickname)) return false;
        var inAccount = await service.Value.Get(profile.IdInAccount);
        return !HasDefaultName(inAccount) && PlayerCode.Of(inAccount.Nickname) == here;
    }

    /// <summary>
    /// Called when a name arrives from the account. If it is new and a child has begun to play here, marks the profile with <see cref="BegunAs"/>: the
    /// name may be for a sibling. If the profile was free here, marks it with <see cref="TakenElsewhere"/>.
    /// </summary>
    /// <param name="before">Its name here until now.</param>
    public void OnRenamedElsewhere(IProfile profile, string before)
    {
        var player = PlayerCode.Of(before);
        if (HasDefaultName(profile) || player == PlayerCode.Of(profile.Nickname)) return;
        if (files.Use(profile, file => file.Progress.Status.Save is not null)) Mark(profile, new BegunAs { Player = player });
        else if (IsDefaultName(before)) Mark(profile, new TakenElsewhere());
    }

    /// <summary>
    /// Marks the profile if it had no name when this game was begun on another device. Without a crown, two siblings can still be told apart later.
    /// </summary>
    public void OnOtherGameReceived(IProfile profile)
    {
        var wasUnnamed = HasDefaultName(profile) || profile.Find<UnsentChange>() is { IsFirstName: true } || profile.Find<BegunAs>() is not null;
        if (wasUnnamed && files.Use(profile, file => file.Progress.Status.Crowns > 0))
            Mark(profile, new TakenElsewhere());
    }

    /// <summary>
    /// Splits a profile to which two devices have given different first names. Returns false if it stays whole, because the account already has all crowns
    /// of this device.
    /// </summary>
    public bool SeparateSibling(IProfile profile)
    {
        if (files.FindSyncedCrowns(profile) is > 0 and var known && files.Use(profile, file => file.Progress.Status.Crowns) <= known) return false;
        children.Separate(profile);
        return true;
    }

    private bool IsDefaultName(string nickname) => DefaultNames.Any(name => nickname.StartsWith(name, StringComparison.Ordinal));

    private void Mark<T>(IProfile profile, T mark) where T : IProfileMetadata
    {
        profile.Keep(mark);
        if (children.Contains(profile)) children.Update(profile);
    }
}
