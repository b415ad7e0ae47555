namespace Pawnhollow;

/// <summary>
/// Opens the file of any child, whether it plays or not. That of the child who plays is the living one, so a change is seen at once and
/// nothing is written over it later.
/// </summary>
/// <example><code>files.Use(child, file => file.Progress.Reset());</code></example>
public sealed class ProfileFiles(
    SceneList scenes, DataStorageManager manager, ISerializer<string> serializer, DataFolder folder, RandomNumbers random, Log log)
{
    /// <summary>Waits until the file of a child can be read, as long as that is worth it.</summary>
    public Task WaitFor(IProfile child) => folder.WaitForProfile(child.Id);

    /// <summary>
    /// Does something with the file of a child. What it changes reaches the disk within a moment. Of a file that can't be read, the copy
    /// beside it counts.
    /// </summary>
    public T Use<T>(IProfile child, Func<ProfileFile, T> use)
    {
        if (scenes.Find(nameof(ProfileContext)) is { } playing && playing.Services.Get<IProfile>().Equals(child))
            return use(playing.Services.Get<ProfileFile>());
        var storage = OpenStorage(child);
        manager.AddOrSkip(storage);
        try
        {
            var progress = new ProfileStatusManager(storage);
            progress.Start();
            return use(new ProfileFile(storage, progress, random));
        }
        finally
        {
            manager.Remove(storage);
        }
    }

    /// <inheritdoc cref="Use{T}(IProfile, Func{ProfileFile, T})"/>
    public void Use(IProfile child, Action<ProfileFile> use) => Use(child, file =>
    {
        use(file);
        return true;
    });

    /// <summary>Takes away all that a child has found, for good.</summary>
    public void Delete(IProfile child)
    {
        Refuse(child);
        folder.DeleteProfile(child.Id);
    }

    /// <summary>Of two that write the same file one would lose everything, so the second one is refused.</summary>
    internal FileBaseStorageWithId OpenStorage(IProfile child)
    {
        Refuse(child);
        return new FileBaseStorageWithId(child.Id,
            new ObjectFileStorer(serializer, folder, StorageUtility.GetProfileSavePath(child.Id), log), log);
    }

    private void Refuse(IProfile child)
    {
        if (manager.Contains(child.Id))
            throw new InvalidOperationException($"The profile \"{child.Id}\" is open already. Let your scene hang under it.");
    }
}
