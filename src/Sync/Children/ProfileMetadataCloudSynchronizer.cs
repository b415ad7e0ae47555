using System.Globalization;
using System.Text;

namespace Pawnhollow.Sync;

/// <summary>
/// Keeps in line with the cloud what is known about a child on all its devices. What was changed last counts, and a child that was never
/// changed here takes over whatever is there.
/// </summary>
public sealed class ProfileMetadataCloudSynchronizer : CloudStorageSynchronizer
{
    /// <summary>A change here goes before one that reached the cloud at the same time, though the clocks differ a little.</summary>
    private static readonly TimeSpan DateTimeEpsilon = TimeSpan.FromSeconds(60);

    private readonly IProfile profile;
    private readonly ISerializer<string> serializer;
    private readonly string appVersion;
    private readonly TimeProvider calendar;

    private ProfileCloudData data = new();

    /// <summary>The stamp of what was compared with the cloud. What is changed meanwhile is not overwritten.</summary>
    private DateTime compared;

    /// <summary>The version in the cloud that this device last read or wrote. Whatever else lies there comes from another device.</summary>
    private string known = "";

    public ProfileMetadataCloudSynchronizer(IProfile profile, ProfileStorage storage, ISerializer<string> serializer, string appVersion,
        SynchronizerServices services, IEnumerable<ISynchronizationTrigger>? triggers = null)
        : base(storage.Service, services, triggers)
    {
        (this.profile, this.serializer, this.appVersion, calendar) = (profile, serializer, appVersion, services.Game.Calendar);
        RemoteResourcePath = storage.GetCloudResourcePath("metadata");
        profile.InternalUpdated += Stamp;
    }

    protected override string RemoteResourcePath { get; }

    private DateTime LastModified
    {
        get => profile.Find<ProfileEditTime>() is { } stamp
            ? CloudStorageUtility.DeserializeDateTime(stamp.LastModified)
            : DateTime.MinValue;
        set => profile.Keep(new ProfileEditTime { LastModified = TextOf(value) });
    }

    public override void Dispose()
    {
        base.Dispose();
        profile.InternalUpdated -= Stamp;
    }

    public override string ToString() => $"{base.ToString()}[{profile.Id}]";

    protected override Task<ICommit?> GetLocal()
    {
        compared = LastModified;
        data.Data = [.. profile.Metadata.OfType<IProfileCloudMetadata>()];
        var commit = new Commit(Encoding.UTF8.GetBytes(serializer.Serialize(data)), new Dictionary<string, string>
        {
            [MetadataField.LastModified] = TextOf(LastModified),
            [MetadataField.DataFormatInt] = "1",
            [MetadataField.AppVersion] = appVersion,
        });
        return Task.FromResult<ICommit?>(new Known(commit, known));
    }

    protected override Task<bool> SetLocal(ICommit commit)
    {
        if (LastModified != compared) throw new SynchronizationException(SynchronizationState.NonSynchronized);
        data = serializer.Deserialize<ProfileCloudData>(Encoding.UTF8.GetString(commit.Data))
            ?? throw new UnreadableDataException($"{RemoteResourcePath} is empty. It should tell what is known about a child.");
        profile.Forget<IProfileCloudMetadata>();
        foreach (var entry in data.Data) profile.Metadata.Add(entry);
        LastModified = commit.GetLastModifiedDateTime();
        known = commit.GetIdentifier();
        return Task.FromResult(false);
    }

    /// <summary>
    /// Takes over the version and the time that the storage has noted. From now on its clock counts, not that of this device.
    /// </summary>
    protected override void Agree(ICommit local, IMetadataHolder remote)
    {
        known = remote.GetIdentifier();
        var time = remote.GetLastModifiedDateTime();
        if (LastModified == compared && compared != time) LastModified = time;
    }

    private static string TextOf(DateTime time) => time.ToString(CultureInfo.InvariantCulture);

    private void Stamp(IProfile changed)
    {
        var (before, now) = (LastModified, calendar.UtcNow + DateTimeEpsilon);
        LastModified = now < before ? before + DateTimeEpsilon : now;
    }

    /// <summary>
    /// What is known here, with the version of the file in the cloud that this device has last seen. The times of changes are whole
    /// seconds. So when both times are the same and the version is another one, the cloud has something newer.
    /// </summary>
    private sealed class Known(Commit commit, string identifier) : ICommit
    {
        public byte[] Data => commit.Data;

        public IReadOnlyDictionary<string, string> Metadata => commit.Metadata;

        public int CompareTo(ICommit? other) => commit.CompareTo(other) is not 0 and var order ? order
            : other!.GetIdentifier() == identifier ? 0 : 1;
    }
}
