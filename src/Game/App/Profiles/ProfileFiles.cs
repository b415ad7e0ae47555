namespace Pawnhollow;

/// <summary>
/// Opens the file of any profile. For the active profile, this is the instance that the game uses, so changes are visible at once and are
/// not overwritten later.
/// </summary>
/// <example><code>files.Use(child, file => file.Progress.Reset());</code></example>
public sealed class ProfileFiles(
    SceneList scenes, DataStorageManager manager, ISerializer<string> serializer, DataFolder folder, RandomNumbers random, Log log)
{
    /// <summary>Waits until the file of a profile can be read, for a few seconds at most.</summary>
    public Task WaitFor(IProfile child) => folder.WaitForProfile(child.Id);

    /// <summary>
    /// Reads or changes the file of a profile. Changes reach the disk within a moment. If the file is unreadable, its backup is used.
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

    /// <summary>Deletes the sync record of a profile. The next sync treats the cloud save as that of another device.</summary>
    public void DeleteSyncRecord(IProfile child) => folder.Delete(StorageUtility.GetCloudNotePath(child.Id));

    /// <summary>Deletes all files of a profile for good. Throws if the profile is open.</summary>
    public void Delete(IProfile child)
    {
        ThrowIfOpen(child);
        folder.DeleteProfile(child.Id);
    }

    /// <summary>Throws if the file is already open: of two writers, one would overwrite the progress of the other.</summary>
    internal ProfileDataStorage OpenStorage(IProfile child)
    {
        ThrowIfOpen(child);
        return new ProfileDataStorage(child.Id, new ObjectFileStorer(serializer, folder, StorageUtility.GetProfileSavePath(child.Id), log), log);
    }

    private void ThrowIfOpen(IProfile child)
    {
        if (manager.Contains(child.Id))
            throw new InvalidOperationException($"Profile \"{child.Id}\" is already open. Make {nameof(ProfileContext)} a parent of your scene.");
    }
}
