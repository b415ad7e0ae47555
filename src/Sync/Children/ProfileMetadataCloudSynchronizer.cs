using System.Globalization;
using System.Text;

namespace Pawnhollow.Sync;

/// <summary>
/// Synchronises the details of a profile with the cloud. The last change wins. A profile that was never changed here takes over whatever
/// the cloud has.
/// </summary>
public sealed class ProfileMetadataCloudSynchronizer : CloudStorageSynchronizer
{
    /// <summary>
    /// Added to the time of a local change, so that it wins against one that reached the cloud at the same time, even if the clocks differ
    /// a little.
    /// </summary>
    private static readonly TimeSpan DateTimeEpsilon = TimeSpan.FromSeconds(60);

    private readonly IProfile profile;
    private readonly ISerializer<string> serializer;
    private readonly string appVersion;
    private readonly TimeProvider calendar;

    private ProfileCloudData data = new();

    /// <summary>
    /// The time of the last change when the details were compared with the cloud. If they have changed since, they are not overwritten.
    /// </summary>
    private DateTime comparedEditTime;

    /// <summary>
    /// The version of the cloud file that this device has last read or written. Any other version comes from another device.
    /// </summary>
    private string knownVersion = "";

    public ProfileMetadataCloudSynchronizer(IProfile profile, ProfileStorage storage, ISerializer<string> serializer, string appVersion,
        SynchronizerServices services, IEnumerable<ISynchronizationTrigger>? triggers = null)
        : base(storage.Service, services, triggers)
    {
        (this.profile, this.serializer, this.appVersion, calendar) = (profile, serializer, appVersion, services.Game.Calendar);
        RemoteResourcePath = storage.GetCloudResourcePath("metadata");
        profile.InternalUpdated += OnEdited;
    }

    protected override string RemoteResourcePath { get; }

    private DateTime LastModified => profile.Find<ProfileEditTime>() is { } stamp
        ? CloudStorageUtility.DeserializeDateTime(stamp.LastModified)
        : DateTime.MinValue;

    public override void Dispose()
    {
        base.Dispose();
        profile.InternalUpdated -= OnEdited;
    }

    public override string ToString() => $"{base.ToString()}[{profile.Id}]";

    protected override Task<ICommit?> GetLocal()
    {
        comparedEditTime = LastModified;
        data.Data = [.. profile.Metadata.OfType<IProfileCloudMetadata>()];
        var commit = new Commit(Encoding.UTF8.GetBytes(serializer.Serialize(data)), new Dictionary<string, string>
        {
            [MetadataField.LastModified] = TextOf(LastModified),
            [MetadataField.DataFormatInt] = "1",
            [MetadataField.AppVersion] = appVersion,
        });
        return Task.FromResult<ICommit?>(new VersionedCommit(commit, knownVersion));
    }

    protected override Task<bool> SetLocal(ICommit commit)
    {
        if (LastModified != comparedEditTime) throw new SynchronizationException(SynchronizationState.NonSynchronized);
        data = serializer.Deserialize<ProfileCloudData>(Encoding.UTF8.GetString(commit.Data))
            ?? throw new UnreadableDataException($"{RemoteResourcePath} is empty. Expected the details of a profile.");
        profile.Forget<IProfileCloudMetadata>();
        foreach (var entry in data.Data) profile.Metadata.Add(entry);
        SetLastModified(commit.GetLastModifiedDateTime(), isSent: true);
        knownVersion = commit.GetIdentifier();
        return Task.FromResult(false);
    }

    /// <summary>
    /// Takes over the version and the modification time from the storage, whose clock counts from now on. If the details have changed meanwhile, the
    /// time of that change stays.
    /// </summary>
    protected override void MarkSynced(ICommit local, IMetadataHolder remote)
    {
        knownVersion = remote.GetIdentifier();
        var time = remote.GetLastModifiedDateTime();
        if (LastModified == comparedEditTime && (comparedEditTime != time || profile.Find<ProfileEditTime>() is not { IsSent: true }))
            SetLastModified(time, isSent: true);
    }

    protected override Task<bool> HasSentAll() => Task.FromResult(profile.Find<ProfileEditTime>() is { IsSent: true });

    private static string TextOf(DateTime time) => time.ToString(CultureInfo.InvariantCulture);

    private void OnEdited(IProfile changed)
    {
        var (before, now) = (LastModified, calendar.UtcNow + DateTimeEpsilon);
        SetLastModified(now < before ? before + DateTimeEpsilon : now, isSent: false);
    }

    private void SetLastModified(DateTime time, bool isSent) => profile.Keep(new ProfileEditTime { LastModified = TextOf(time), IsSent = isSent });

    /// <summary>
    /// The local details with the last known version of the cloud file. Times of changes are whole seconds, so if they are equal but the versions
    /// differ, the cloud may have a newer change.
    /// </summary>
    private sealed class VersionedCommit(Commit commit, string identifier) : ICommit
    {
        public byte[] Data => commit.Data;

        public IReadOnlyDictionary<string, string> Metadata => commit.Metadata;

        public int CompareTo(ICommit? other) => commit.CompareTo(other) is not 0 and var order ? order
            : other!.GetIdentifier() == identifier ? 0 : 1;
    }
}
