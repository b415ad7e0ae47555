using System.Text;
using Pawnhollow.Sync;

namespace Pawnhollow;

/// <summary>Keeps the <see cref="CloudSyncRecord"/> of a child on the disk.</summary>
internal sealed class CloudSyncRecordFile
{
    private readonly string path;
    private readonly DataFolder folder;
    private readonly Log log;
    private Lazy<CloudSyncRecord> note;

    public CloudSyncRecordFile(IProfile profile, DataFolder folder, Log log)
    {
        (path, this.folder, this.log) = (StorageUtility.GetCloudNotePath(profile.Id), folder, log);
        note = new Lazy<CloudSyncRecord>(Read);
    }

    public CloudSyncRecord Note => note.Value;

    /// <summary>Whether all that was noted would survive a pulled plug.</summary>
    public bool IsSafe => folder.IsFlushed(path);

    /// <summary>It reaches the disk within a moment.</summary>
    public void Change(Action<CloudSyncRecord> change)
    {
        change(Note);
        folder.WriteSoon(path, Encoding.UTF8.GetBytes(FieldJsonSerializer.Plain.Serialize(Note)));
    }

    /// <summary>The file itself goes with all others of the child.</summary>
    public void Forget() => note = new Lazy<CloudSyncRecord>(new CloudSyncRecord());

    private CloudSyncRecord Read()
    {
        try
        {
            return folder.Read(path) is { } bytes
                ? FieldJsonSerializer.Plain.Deserialize<CloudSyncRecord>(Encoding.UTF8.GetString(bytes)) ?? new CloudSyncRecord()
                : new CloudSyncRecord();
        }
        catch (Exception exception) when (exception is UnreadableDataException or IOException or UnauthorizedAccessException)
        {
            // Then the cloud's snapshot is kept once more than necessary.
            log.Warn($"What is known of the copy in the cloud can't be read from {folder.PathOf(path)}: {exception.Message}");
            return new CloudSyncRecord();
        }
    }
}
