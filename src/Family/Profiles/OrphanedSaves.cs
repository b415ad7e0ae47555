namespace Pawnhollow.Family;

/// <summary>Finds children of whom only the file is left.</summary>
public sealed class OrphanedSaves(IProfileManager children, NewProfileFactory newProfileFactory, ProfileFiles files, BackendSettings backend, DataFolder folder)
{
    /// <summary>Under these ids children have played who had no account.</summary>
    private static readonly string[] Placeholders = [Profile.FallbackId, "default_t_family_user"];

    /// <summary>
    /// Brings back those of an older start, when no child was in the list, and those whom the disk has taken out of it. A deleted child has no
    /// file any more. Who played last comes first.
    /// </summary>
    public void Find()
    {
        var ids = Placeholders.Select(backend.KeyOf).Where(id => folder.Has(StorageUtility.GetProfileSavePath(id)));
        if (!backend.HasAccounts) ids = ids.Concat(OfflineChildren.FindIds(folder));
        var found = ids.Where(id => children.Get(id) is null).Select(newProfileFactory.Make).ToArray();
        children.MakeRoomFor(children.Count + found.Length);
        foreach (var child in found) children.Add(child);
        foreach (var child in found)
        {
            if (files.Use(child, file => file.Face) is { Length: > 0 } face) child.Family = child.Family with { EmoteId = face };
            children.Update(child);
        }
    }
}
