using System.Globalization;
using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

namespace Pawnhollow;

/// <summary>
/// Keeps the children of the game alone among the preferences. No child gets lost: where the list can't be read, the files of the
/// children tell who is here.
/// </summary>
public sealed partial class ProfileListStore(IDataStorage storage, DataFolder folder, TimeProvider calendar, Log log)
{
    public const int MaxChildren = 4;

    /// <summary>Where the list lies.</summary>
    internal const string ListKey = "ProfileManagement";

    /// <summary>Says in the list that the file of a child has another name than its ticks.</summary>
    private const string FileKey = "file";

    private readonly JsonTextSerializer serializer = new(new StoredTypes(), log);

    public ProfileManagerState Read()
    {
        if (!storage.HasKey(ListKey)) return Recover();
        var text = storage.GetString(ListKey);
        try
        {
            return FromRaw(serializer.Deserialize<RawProfiles>(text) ?? throw new UnreadableDataException("The list of children is empty."));
        }
        catch (UnreadableDataException exception)
        {
            storage.SetString($"{ListKey}.unreadable", text);
            var found = Recover();
            log.Warn($"The list of children can't be read and was kept. By their files {found.Profiles.Count} are here. {exception.Message}");
            return found;
        }
    }

    public void Write(ProfileManagerState state) => storage.SetString(ListKey, serializer.Serialize(new RawProfiles
    {
        Profiles = [.. state.Profiles.Select(ToRaw)],
        Current = (uint)state.Profiles.FindIndex(child => child.Id == state.Current),
    }));

    /// <summary>Makes a new child, with a file that no other child has had.</summary>
    public Profile MakeChild(IEnumerable<IProfile> others, string name = "")
    {
        var ticks = calendar.Now.Ticks;
        while (others.Any(other => other.Id == NameOf(ticks)) || folder.Has(StorageUtility.GetProfileSavePath(NameOf(ticks))))
            ticks++;
        return new Profile(NameOf(ticks), name, new LocalProfileMetadata(ticks));
    }

    /// <summary>The child who plays before anybody has been asked. On a device where others have been, it gets a file of its own.</summary>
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
            var id = file ?? NameOf(ticks);
            // Two who share a file would lose what they have.
            while (state.Profiles.Exists(other => other.Id == id)) id = NameOf(++ticks);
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
            UserData = child.Id == NameOf(metadata.TicksAtCreation) ? null : new JObject { [FileKey] = child.Id },
        };
    }

    private static string NameOf(long ticks) => ticks.ToString(CultureInfo.InvariantCulture);

    [GeneratedRegex(@"^data/profile_(auto|\d{1,18})\.json$")]
    private static partial Regex FileOfChild { get; }

    /// <summary>Who played last has the newest file.</summary>
    private ProfileManagerState Recover()
    {
        var files = folder.Names("data").Select(name => FileOfChild.Match(name)).Where(match => match.Success)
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
