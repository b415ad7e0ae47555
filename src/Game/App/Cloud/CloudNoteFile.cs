using System.Text;
using Pawnhollow.Sync;

namespace Pawnhollow;

/// <summary>Keeps the <see cref="CloudNote"/> of a child on the disk.</summary>
internal sealed class CloudNoteFile
{
    private readonly string path;
    private readonly DataFolder folder;
    private readonly Log log;
    private Lazy<CloudNote> note;

    public CloudNoteFile(IProfile profile, DataFolder folder, Log log)
    {
        (path, this.folder, this.log) = (StorageUtility.GetCloudNotePath(profile.Id), folder, log);
        note = new Lazy<CloudNote>(Read);
    }

    public CloudNote Note => note.Value;

    /// <summary>Whether all that was noted would survive a pulled plug.</summary>
    public bool IsSafe => folder.IsSafe(path);

    /// <summary>It reaches the disk within a moment.</summary>
    public void Change(Action<CloudNote> change)
    {
        change(Note);
        folder.WriteSoon(path, Encoding.UTF8.GetBytes(FieldJsonSerializer.Plain.Serialize(Note)));
    }

    /// <summary>The file itself goes with all others of the child.</summary>
    public void Forget() => note = new Lazy<CloudNote>(new CloudNote());

    private CloudNote Read()
    {
        try
        {
            return folder.Read(path) is { } bytes
                ? FieldJsonSerializer.Plain.Deserialize<CloudNote>(Encoding.UTF8.GetString(bytes)) ?? new CloudNote()
                : new CloudNote();
        }
        catch (Exception exception) when (exception is UnreadableDataException or IOException or UnauthorizedAccessException)
        {
            // Then the cloud's snapshot is kept once more than necessary.
            log.Warn($"What is known of the copy in the cloud can't be read from {folder.PathOf(path)}: {exception.Message}");
            return new CloudNote();
        }
    }
}
