using System.Collections;
using System.Text;

namespace Pawnhollow.Shelf;

/// <summary>
/// The profiles of the legacy games in their storage format: a list in the preferences, and the data of each save slot under separate keys.
/// The current game imports, then deletes, whatever it finds under the legacy prefix, so only tests may write there.
/// </summary>
public sealed class LegacyProfileManager(IDataStorage storage, TimeProvider calendar, Log log) : IEnumerable<LegacyProfile>
{
    public const string ProfileManagementKey = "ProfileManagement";

    public const string DefaultProfileName = "DefaultProfile";

    private readonly JsonTextSerializer serializer = new(new StoredTypes(), log);
    private readonly List<LegacyProfile> profiles = [];
    private RawProfiles? raw;

    /// <summary>Maximum number of profiles.</summary>
    public uint ProfileSlotAmount => raw?.MaxProfile ?? 0;

    public uint ProfileCount => (uint)profiles.Count;

    /// <summary>Setting it neither raises an event nor saves.</summary>
    public uint CurrentProfileIndex
    {
        get => raw?.Current ?? RawProfiles.None;
        set => (raw ?? throw new LegacyProfileException("The profiles are not loaded yet.")).Current = value;
    }

    /// <summary>The active profile, or null. Creates a default profile if there are none.</summary>
    public LegacyProfile? CurrentProfile
    {
        get
        {
            if (raw is null) return null;
            if (CurrentProfileIndex != RawProfiles.None) return profiles[(int)CurrentProfileIndex];
            if (profiles.Count > 0) return null;
            log.Warn("No profile found, construct Default one");
            CreateProfile(DefaultProfileName, 1);
            return profiles[0];
        }
    }

    public LegacyProfile this[uint index] => Exists(index)
        ? profiles[(int)index]
        : throw new LegacyProfileException(index < ProfileSlotAmount
            ? $"Trying to ChangeProfile to an empty slot. Index requested: {index}"
            : $"Trying to access an out of range slots. Index requested: {index}");

    public event Action<LegacyProfile>? ProfileCreated;

    public event Action<LegacyProfile>? ProfileDeleted;

    /// <summary>Raised with the active profile when it changes and after loading; null if none is active.</summary>
    public event Action<LegacyProfile?>? ProfileChanged;

    public event Action<LegacyProfile>? SaveSlotChanged;

    /// <summary>Raised when the data of a save slot was deleted.</summary>
    public event Action<(LegacyProfile Profile, uint Slot)>? SaveSlotReset;

    /// <summary>Loads the stored profiles. Writes nothing if there are none yet.</summary>
    /// <param name="places">Maximum number of profiles from now on.</param>
    public void LoadProfiles(uint places)
    {
        profiles.Clear();
        raw = storage.HasKey(ProfileManagementKey) ? null : new RawProfiles { MaxProfile = places };
        if (raw is not null) return;
        raw = serializer.Deserialize<RawProfiles>(storage.GetString(ProfileManagementKey))
            ?? throw new UnreadableDataException($"The stored profile list ({ProfileManagementKey}) is empty.");
        raw.MaxProfile = places;
        profiles.AddRange(raw.Profiles.Select(Listen));
        if (ProfileCount > places)
        {
            throw new LegacyProfileException($"Saved Profiles contains more profiles than the maximum allowed. Currently handled {ProfileSlotAmount} "
                + $"but {ProfileCount} were serialized.");
        }
        if (ProfileChanged is not null) ProfileChanged.Raise(CurrentProfile);
    }

    public void Save() => storage.SetString(ProfileManagementKey, serializer.Serialize(raw));

    public bool Exists(uint index) => index < ProfileCount;

    public bool Exists(string name) => FindProfileIndex(name) != RawProfiles.None;

    /// <summary>Returns true if any profile has a save slot with this id.</summary>
    public bool ExistsContainingId(uint slotId) => FindProfileIndexBySaveSlotId(slotId) != RawProfiles.None;

    /// <summary>Returns <see cref="RawProfiles.None"/> if there is no such profile.</summary>
    public uint FindProfileIndex(string name) => (uint)profiles.FindIndex(profile => profile.Name == name);

    /// <inheritdoc cref="FindProfileIndex"/>
    public uint FindProfileIndexBySaveSlotId(uint slotId) => (uint)profiles.FindIndex(profile => profile.HasSaveId(slotId));

    /// <summary>Adds a profile and makes it active.</summary>
    public void CreateProfile(string name, uint mostSaveSlots) => CreateProfileAt(name, ProfileCount, mostSaveSlots);

    /// <summary>Inserts a profile, at the end if <paramref name="position"/> is beyond the last one, and makes it active.</summary>
    public void CreateProfileAt(string name, uint position, uint mostSaveSlots)
    {
        if (position > ProfileCount && position >= ProfileSlotAmount) throw new LegacyProfileException("This profile slot did not exist.");
        if (ProfileCount >= ProfileSlotAmount) throw new LegacyProfileException("All profile slots are already used.");
        position = Math.Min(position, ProfileCount);
        // The creation time is part of the storage keys: two profiles with the same time would share their data.
        var ticks = calendar.Now.Ticks;
        while (profiles.Exists(profile => profile.TicksAtCreation == ticks)) ticks++;
        var child = new RawProfile { Name = name, Current = RawProfiles.None, TicksAtCreation = ticks, NextIdToUse = 0, MaxSaveSlot = mostSaveSlots };
        var profile = Listen(child);
        raw!.Profiles.Insert((int)position, child);
        profiles.Insert((int)position, profile);
        ProfileCreated.Raise(profile);
        // A profile inserted at the active index is active already, so Select would return without saving.
        if (position == CurrentProfileIndex) Save();
        else Select(position);
    }

    /// <summary>Renames the first profile and makes it active. If it was active already, the new name is not saved.</summary>
    public void RenameDefaultProfile(string name)
    {
        this[0].Name = name;
        Select(0);
    }

    public void DestroyProfile(uint index) =>
        Destroy(Exists(index) ? index : throw new LegacyProfileException($"Trying to destroy an unexisting profile. Index requested: {index}"));

    public void DestroyProfile(string name) => Destroy(Exists(name)
        ? FindProfileIndex(name)
        : throw new LegacyProfileException($"Trying to destroy an unexisting profile. Name requested: {name}"));

    /// <summary>Deactivates the profile without raising an event or saving.</summary>
    public void NullifyCurrentProfile() => CurrentProfileIndex = RawProfiles.None;

    public void ChangeProfile(uint index)
    {
        _ = this[index];
        Select(index);
    }

    /// <summary>Null deactivates the current profile.</summary>
    public void ChangeProfile(string? name)
    {
        if (name is null) NullifyCurrentProfile();
        else if (Exists(name)) Select(FindProfileIndex(name));
        else throw new LegacyProfileException($"Trying to ChangeProfile to an unexisting profile. Name requested: {name}");
    }

    public IEnumerator<LegacyProfile> GetEnumerator() => profiles.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>For example "ProfileManager: Mia [Oskar] X X": the active profile is in brackets, X is a free place.</summary>
    public override string ToString()
    {
        var text = new StringBuilder("ProfileManager:");
        for (var i = 0; i < profiles.Count; i++) text.Append(i == CurrentProfileIndex ? $" [{profiles[i].Name}]" : $" {profiles[i].Name}");
        for (var i = ProfileCount; i < ProfileSlotAmount; i++) text.Append(" X");
        return text.ToString();
    }

    private LegacyProfile Listen(RawProfile child)
    {
        var profile = new LegacyProfile(child, storage, serializer, calendar, log);
        profile.SaveRequested += Save;
        profile.SaveSlotIndexChanged += changed =>
        {
            Save();
            SaveSlotChanged.Raise(changed);
        };
        profile.SaveSlotReset += reset => SaveSlotReset.Raise(reset);
        return profile;
    }

    private void Select(uint index)
    {
        if (index == CurrentProfileIndex) return;
        CurrentProfileIndex = index;
        if (ProfileChanged is not null) ProfileChanged.Raise(CurrentProfile);
        Save();
    }

    private void Destroy(uint index)
    {
        var profile = profiles[(int)index];
        if (index == CurrentProfileIndex) NullifyCurrentProfile();
        else if (CurrentProfileIndex != RawProfiles.None && index < CurrentProfileIndex) CurrentProfileIndex--;
        profile.CleanAllSaveSlot();
        raw!.Profiles.RemoveAt((int)index);
        profiles.RemoveAt((int)index);
        ProfileDeleted.Raise(profile);
        Save();
    }
}
