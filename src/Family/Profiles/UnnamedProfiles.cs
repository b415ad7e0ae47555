using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Tells which profiles no parent has named, and which of them are unused.</summary>
public sealed class UnnamedProfiles(IProfileManager children, ProfileFiles files, Texts texts)
{
    /// <summary>Name of a profile until a parent enters another one, in the current language.</summary>
    public string DefaultName => texts.Get("default_child_profile_name");

    private string[] DefaultNames => texts.Get("default_child_profile_names").Split(", ");

    /// <summary>Returns whether a profile has the default name of any language, perhaps with a number.</summary>
    public bool HasDefaultName(IProfile profile) => DefaultNames.Any(name => profile.Nickname.StartsWith(name, StringComparison.Ordinal));

    /// <summary>Returns whether nobody has played the profile on this computer, named it or chosen its avatar.</summary>
    public bool IsUnused(IProfile profile) => HasDefaultName(profile) && profile.Find<UnsentChange>() is null && !files.HasSave(profile);

    /// <summary>Returns the used profiles here that don't belong to this account.</summary>
    public IReadOnlyList<IProfile> FindUsedOutside(string account) => [.. children.Where(child => child.Account != account && !IsUnused(child))];
}
