namespace Pawnhollow.Family;

/// <summary>Finds saves whose profile is missing in the list.</summary>
public sealed class OrphanedSaves(IProfileManager children, DefaultProfiles defaultProfiles, ProfileFiles files, BackendSettings backend, DataFolder folder)
{
    /// <summary>Profile ids of saves from before there was an account.</summary>
    private static readonly string[] LocalIds = [Profile.FallbackId, "default_t_family_user"];

    /// <summary>
    /// Adds a profile for each save without one, for example after the disk has lost the list of profiles. A deleted profile has no save
    /// any more, so it stays deleted.
    /// </summary>
    public void Find()
    {
        var ids = LocalIds.Select(backend.KeyOf).Where(id => folder.Has(StorageUtility.GetProfileSavePath(id)));
        if (!backend.HasAccounts) ids = ids.Concat(OfflineChildren.FindIds(folder));
        var found = ids.Where(id => children.Get(id) is null).Select(defaultProfiles.Create).ToArray();
        children.MakeRoomFor(children.Count + found.Length);
        foreach (var child in found) children.Add(child);
        foreach (var child in found)
        {
            if (files.Use(child, file => file.Avatar) is { Length: > 0 } face) child.Family = child.Family with { EmoteId = face };
            children.Update(child);
        }
    }
}
