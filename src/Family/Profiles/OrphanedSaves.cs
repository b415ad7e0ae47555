using System.Text.RegularExpressions;

namespace Pawnhollow.Family;

/// <summary>
/// Restores profiles that were added on this computer and have a save, but are missing in the list, for example after the disk has lost it. Also
/// adds a profile for progress that was saved before there was one. They belong to no account until a parent adds them. All other profiles come
/// back with their account.
/// </summary>
public sealed class OrphanedSaves(IProfileManager children, ProfileArchive archive, DefaultProfiles defaultProfiles, ProfileCreator creator,
    BackendSettings backend, DataFolder folder)
{
    /// <summary>Ids under which progress is saved before there is a profile.</summary>
    private static readonly string[] PlaceholderIds = [Profile.FallbackId, "default_t_family_user"];

    /// <summary>Adds them to the list. A deleted profile has no save any more, so it stays deleted.</summary>
    public void Find()
    {
        var placeholders = PlaceholderIds.Select(backend.ProfileKeyOf).Where(id => folder.Has(StorageUtility.GetProfileSavePath(id)));
        var found = placeholders.Concat(FindIds()).Where(id => children.Get(id) is null && archive.Find(id) is null).Select(defaultProfiles.Create).ToArray();
        children.MakeRoomFor(children.Count + found.Length);
        foreach (var child in found) children.Add(child);
    }

    /// <summary>Returns the ids of the saves on the disk. The last one written comes first.</summary>
    private IEnumerable<string> FindIds() => folder.Names("data")
        .Select(name => Regex.Match(name, $@"^data/profile_({Regex.Escape(creator.LocalIdPrefix)}[\w-]+)\.json(\.last)?$")).Where(match => match.Success)
        .OrderByDescending(match => File.GetLastWriteTimeUtc(folder.PathOf(match.Value))).Select(match => match.Groups[1].Value).Distinct();
}
