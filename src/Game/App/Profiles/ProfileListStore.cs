using System.Globalization;
using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

namespace Pawnhollow;

/// <summary>
/// Stores the profile list of the standalone product in the preferences. If the list is unreadable, it is rebuilt from the files of the
/// profiles, so that none is lost.
/// </summary>
public sealed partial class ProfileListStore(IDataStorage storage, DataFolder folder, TimeProvider calendar, Log log)
{
    public const int MaxChildren = 4;

    /// <summary>Storage key of the list.</summary>
    internal const string ListKey = "ProfileManagement";

    /// <summary>Key of the file name, for profiles whose file is not named after their creation time.</summary>
    private const string FileKey = "file";

    private readonly JsonTextSerializer serializer = new(new StoredTypes(), log);

    public ProfileManagerState Read()
    {
        if (!storage.HasKey(ListKey)) return Recover();
        var text = storage.GetString(ListKey);
        try
        {
            return FromRaw(serializer.Deserialize<RawProfiles>(text) ?? throw new UnreadableDataException("The profile list is empty."));
        }
        catch (UnreadableDataException exception)
        {
            storage.SetString($"{ListKey}.unreadable", text);
            var found = Recover();
            log.Warn($"The profile list can't be read. A copy was kept, and {found.Profiles.Count} profiles were found by their files. {exception.Message}");
            return found;
        }
    }

    public void Write(ProfileManagerState state) => storage.SetString(ListKey, serializer.Serialize(new RawProfiles
    {
        Profiles = [.. state.Profiles.Select(ToRaw)],
        Current = (uint)state.Profiles.FindIndex(child => child.Id == state.Current),
    }));

    /// <summary>Creates a profile whose file name is not in use on this device.</summary>
    public Profile MakeChild(IEnumerable<IProfile> others, string name = "")
    {
        var ticks = calendar.Now.Ticks;
        while (others.Any(other => other.Id == IdOf(ticks)) || folder.Has(StorageUtility.GetProfileSavePath(IdOf(ticks))))
            ticks++;
        return new Profile(IdOf(ticks), name, new LocalProfileMetadata(ticks));
    }

    /// <summary>Creates the first profile, without asking. If there have been others on this device, it gets a new file.</summary>
    public Profile MakeFirstChild() => storage.HasKey(ListKey)
        ? MakeChild([])
        : new Profile(Profile.FallbackId, "", new LocalProfileMetadata(calendar.Now.Ticks));

    private static ProfileManagerState FromRaw(RawProfiles raw)
    {
        var state = new ProfileManagerState();
        foreach (var child in raw.Profiles.OfType<RawProfile>())
        {
            var ticks = child.TicksAtCreation;
            var file = child.UserData is JObject data ? (string?)data[FileKey] : null;
            var id = file ?? IdOf(ticks);
            // Two profiles with the same file would overwrite each other.
            while (state.Profiles.Exists(other => other.Id == id)) id = IdOf(++ticks);
            state.Profiles.Add(new Profile(id, child.Name ?? "", new LocalProfileMetadata(ticks, child.Language ?? "")));
        }
        if (raw.Current < state.Profiles.Count) state.Current = state.Profiles[(int)raw.Current].Id;
        return state;
    }

    private static RawProfile ToRaw(IProfile child)
    {
        var metadata = child.Details;
        return new RawProfile
        {
            Name = child.Nickname,
            TicksAtCreation = metadata.TicksAtCreation,
            SaveSlots = [new RawSaveSlot { TicksAtCreation = metadata.TicksAtCreation }],
            Language = metadata.Language.Length > 0 ? metadata.Language : null,
            UserData = child.Id == IdOf(metadata.TicksAtCreation) ? null : new JObject { [FileKey] = child.Id },
        };
    }

    private static string IdOf(long ticks) => ticks.ToString(CultureInfo.InvariantCulture);

    [GeneratedRegex(@"^data/profile_(auto|\d{1,18})\.json$")]
    private static partial Regex ProfileFileName { get; }

    /// <summary>Rebuilds the list from the files. The last active profile is the one with the newest file.</summary>
    private ProfileManagerState Recover()
    {
        var files = folder.Names("data").Select(name => ProfileFileName.Match(name)).Where(match => match.Success)
            .Select(match => (Id: match.Groups[1].Value, Written: File.GetLastWriteTimeUtc(folder.PathOf(match.Value)))).ToArray();
        return new ProfileManagerState
        {
            Profiles =
            [
                .. files.OrderBy(file => file.Id != Profile.FallbackId).ThenBy(file => file.Id, StringComparer.Ordinal).Select(file =>
                    new Profile(file.Id, "", new LocalProfileMetadata(long.TryParse(file.Id, out var ticks) ? ticks : file.Written.Ticks))),
            ],
            Current = files.OrderBy(file => file.Written).Select(file => file.Id).LastOrDefault(""),
        };
    }
}
