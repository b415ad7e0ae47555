using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Tells which profiles no parent has named. Siblings may begin to play with such a profile on two computers.</summary>
public sealed class UnnamedProfiles(IProfileManager children, ProfileFiles files, Texts texts) : IStartable
{
    /// <summary>Name of a profile until a parent enters another one, in the current language.</summary>
    public string DefaultName => texts.Get("default_child_profile_name");

    /// <summary>Marks each new profile with the default name, because a parent may name it before it is synchronised.</summary>
    public void Start() => children.Added += child =>
    {
        if (HasDefaultName(child)) child.Keep(new Unnamed());
    };

    /// <summary>
    /// Returns whether a profile has the default name of any language. It may have got a number from <see cref="DuplicateProfileRenamer"/>.
    /// </summary>
    public bool HasDefaultName(IProfile profile) => IsDefaultName(profile.Nickname);

    /// <summary>Returns whether the game of a profile may have begun here before its name was known.</summary>
    public bool WasUnnamed(IProfile profile) => profile.Find<Unnamed>() is not null || HasDefaultName(profile);

    /// <summary>
    /// Called when a new name arrives from the account. If the profile was unnamed and unplayed here, marks it with <see cref="TakenElsewhere"/>.
    /// </summary>
    /// <param name="before">Its name here until now.</param>
    public void OnRenamedElsewhere(IProfile profile, string before)
    {
        if (!IsDefaultName(before) || HasDefaultName(profile) || files.Use(profile, file => file.Progress.Status.Save is not null)) return;
        profile.Forget<Unnamed>();
        MarkTaken(profile);
    }

    /// <summary>
    /// Marks the profile if it had no name when this game was begun on another device. Without a crown, two siblings can still be told apart later.
    /// </summary>
    public void OnOtherGameReceived(IProfile profile)
    {
        if ((HasDefaultName(profile) || profile.Find<UnsentChange>() is { IsFirstName: true }) && files.Use(profile, file => file.Progress.Status.Crowns > 0))
            MarkTaken(profile);
    }

    /// <summary>
    /// Splits a profile that has got its first name here, while another device has given it another one: the family means two children. Returns
    /// false if it stays whole, because both names are the same, or because this device already shares its progress with the account.
    /// </summary>
    /// <param name="there">The same profile, as the account has it.</param>
    public bool SeparateSibling(IProfile profile, IProfile there)
    {
        if (HasDefaultName(there) || there.Nickname.Equals(profile.Nickname, StringComparison.OrdinalIgnoreCase) || files.HasSynced(profile)) return false;
        children.Separate(profile);
        return true;
    }

    private bool IsDefaultName(string nickname) =>
        texts.Get("default_child_profile_names").Split(", ").Any(name => nickname.StartsWith(name, StringComparison.Ordinal));

    private void MarkTaken(IProfile profile)
    {
        profile.Keep(new TakenElsewhere());
        if (children.Contains(profile)) children.Update(profile);
    }
}
