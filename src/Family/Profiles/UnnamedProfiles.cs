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

    private bool IsDefaultName(string nickname) =>
        texts.Get("default_child_profile_names").Split(", ").Any(name => nickname.StartsWith(name, StringComparison.Ordinal));

    /// <summary>Returns whether a profile had the default name on this computer at first.</summary>
    public bool WasUnnamed(IProfile profile) => profile.Find<Unnamed>() is not null || HasDefaultName(profile);

    /// <summary>Returns whether another device has just named a profile with which nobody has played here.</summary>
    /// <param name="before">Its name here until now.</param>
    public bool IsNamedElsewhere(IProfile profile, string before) => IsDefaultName(before) && !HasDefaultName(profile)
        && files.Use(profile, file => file.Progress.Status.Save is null);

    /// <summary>Records that another device has named a free profile, or begun to play with it.</summary>
    public void MarkTaken(IProfile profile)
    {
        profile.Keep(new TakenElsewhere());
        if (children.Contains(profile)) children.Update(profile);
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
}
