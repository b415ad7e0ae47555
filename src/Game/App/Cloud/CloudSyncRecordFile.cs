using System.Text;

namespace Pawnhollow;

/// <summary>Reads and writes the <see cref="CloudSyncRecord"/> of a profile.</summary>
internal sealed class CloudSyncRecordFile
{
    private readonly IProfile profile;
    private readonly string path;
    private readonly DataFolder folder;
    private readonly Log log;
    private Lazy<CloudSyncRecord> record;

    public CloudSyncRecordFile(IProfile profile, DataFolder folder, Log log)
    {
        (this.profile, path, this.folder, this.log) = (profile, StorageUtility.GetCloudNotePath(profile.Id), folder, log);
        record = new Lazy<CloudSyncRecord>(Read);
    }

    /// <summary>Empty after the profile has joined another account: what the previous one has received is not in this one.</summary>
    public CloudSyncRecord Record
    {
        get
        {
            if (record.Value.StorageId is { Length: > 0 } id && id != profile.StorageId) Forget();
            return record.Value;
        }
    }

    /// <summary>Changes the record and writes it in the background.</summary>
    public void Change(Action<CloudSyncRecord> change)
    {
        change(Record);
        Record.StorageId = profile.StorageId;
        folder.WriteSoon(path, Encoding.UTF8.GetBytes(FieldJsonSerializer.Untyped.Serialize(Record)));
    }

    /// <summary>Resets the record in memory. <see cref="StorageUtility.DeleteProfile"/> deletes the file.</summary>
    public void Forget() => record = new Lazy<CloudSyncRecord>(new CloudSyncRecord());

    private CloudSyncRecord Read()
    {
        try
        {
            return folder.Read(path) is { } bytes
                ? FieldJsonSerializer.Untyped.Deserialize<CloudSyncRecord>(Encoding.UTF8.GetString(bytes)) ?? new CloudSyncRecord()
                : new CloudSyncRecord();
        }
        catch (Exception exception) when (exception is UnreadableDataException or IOException or UnauthorizedAccessException)
        {
            // An empty record is safe: at worst, the cloud save is backed up once more than necessary.
            log.Warn($"The cloud sync state in {folder.PathOf(path)} can't be read and is reset: {exception.Message}");
            return new CloudSyncRecord();
        }
    }
}
