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

    internal const string ListKey = "ProfileManagement";

    /// <summary>Key of the file name, for profiles whose file is not named after their creation time.</summary>
    private const string FileKey = "file";

    private readonly JsonTextSerializer serializer = new(new StoredTypes(), log);

    /// <summary>
    /// Returns the stored list, and also the profiles that are missing in it but have a save. A deleted profile has none any more.
    /// </summary>
    public ProfileManagerState Read()
    {
        var state = ReadList();
        var saves = FindSaves();
        var missing = saves.Where(save => !state.Profiles.Exists(child => child.Id == save.Id)).ToArray();
        if (missing.Length == 0) return state;
        log.Info($"{missing.Length} profiles have a save but were missing in the profile list. They were added.");
        state.Profiles.AddRange(missing.OrderBy(save => save.Id != Profile.FallbackId).ThenBy(save => save.Id, StringComparer.Ordinal).Select(save =>
            new Profile(save.Id, "", new LocalProfileMetadata(long.TryParse(save.Id, out var ticks) ? ticks : save.Written.Ticks))));
        if (state.Current.Length == 0) state.Current = saves.MaxBy(save => save.Written).Id;
        return state;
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

    [GeneratedRegex(@"^data/profile_(auto|\d{1,18})\.json(\.last)?$")]
    private static partial Regex ProfileFileName { get; }

    private ProfileManagerState ReadList()
    {
        if (!storage.HasKey(ListKey)) return new ProfileManagerState();
        var text = storage.GetString(ListKey);
        try
        {
            return FromRaw(serializer.Deserialize<RawProfiles>(text) ?? throw new UnreadableDataException("The profile list is empty."));
        }
        catch (UnreadableDataException exception)
        {
            storage.SetString($"{ListKey}.unreadable", text);
            log.Warn($"The profile list can't be read. A copy was kept. {exception.Message}");
            return new ProfileManagerState();
        }
    }

    /// <summary>Returns the id of each profile that has a save, or at least the backup of one, and when it was written.</summary>
    private (string Id, DateTime Written)[] FindSaves() =>
    [
        .. folder.Names("data").Select(name => ProfileFileName.Match(name)).Where(match => match.Success)
            .Select(match => (Id: match.Groups[1].Value, Written: File.GetLastWriteTimeUtc(folder.PathOf(match.Value))))
            .OrderByDescending(save => save.Written).DistinctBy(save => save.Id),
    ];
}
