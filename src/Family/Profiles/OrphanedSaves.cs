using System.Text.RegularExpressions;

namespace Pawnhollow.Family;

/// <summary>Restores local profiles that have a save, but are missing in the list.</summary>
public sealed class OrphanedSaves(IProfileManager children, ProfileArchive archive, DefaultProfiles defaultProfiles, ProfileCreator creator, ProfileFiles files,
    FamilyLoginAccessController login, BackendSettings backend, DataFolder folder)
{
    /// <summary>Ids that older versions have given to local profiles.</summary>
    private static readonly string[] OldIds = [Profile.FallbackId, "default_t_family_user"];

    /// <summary>
    /// Adds each profile that was local at one time and has a save, but is missing in the list, for example after the disk has lost the list.
    /// A deleted profile has no save any more, so it stays deleted. All other profiles come back with their account.
    /// </summary>
    public void Find()
    {
        var ids = OldIds.Select(backend.KeyOf).Where(id => folder.Has(StorageUtility.GetProfileSavePath(id))).Concat(FindIds(creator.LocalIdPrefix))
            .Concat(FindIds("").Where(id => IsMissing(id) && HasOtherIdInAccount(id)));
        if (!backend.HasAccounts) ids = ids.Concat(FindIds(OfflineChildren.IdPrefix));
        var found = ids.Distinct().Where(IsMissing).Select(defaultProfiles.Create).ToArray();
        children.MakeRoomFor(children.Count + found.Length);
        foreach (var child in found)
        {
            if (files.FindAccount(child) is { } account) child.Keep(account);
            // Only the lost list knew to which family the child belongs. It must not leave with a visitor.
            if (login.IsVisitor && child.Account.Length == 0) child.ExcludeFrom(login.CurrentUserId);
            children.Add(child);
        }
        foreach (var child in found)
        {
            if (files.Use(child, file => file.Avatar) is { Length: > 0 } face) child.Family = child.Family with { EmoteId = face };
            // If the account has the child, it knows the real name.
            child.Forget<UnsentChange>();
            children.Update(child);
        }
    }

    private bool IsMissing(string id) => children.Get(id) is null && archive.Find(id) is null;

    /// <summary>Returns whether an account has this profile under another id, so that its list can't bring the save back.</summary>
    private bool HasOtherIdInAccount(string id) => files.FindAccount(new Profile(id, "")) is { ProfileId: { Length: > 0 } other } && other != id;

    /// <summary>Returns the ids of all saves on the disk that begin with the prefix. The last one written comes first.</summary>
    private IEnumerable<string> FindIds(string prefix) => folder.Names("data")
        .Select(name => Regex.Match(name, $@"^data/profile_({Regex.Escape(prefix)}[\w-]+)\.json(\.last)?$")).Where(match => match.Success)
        .OrderByDescending(match => File.GetLastWriteTimeUtc(folder.PathOf(match.Value))).Select(match => match.Groups[1].Value).Distinct();
}
