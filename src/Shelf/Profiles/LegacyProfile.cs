using System.Globalization;
using System.Reflection;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Shelf;

/// <summary>
/// A profile of the legacy games with its save slots. The keys of its data contain the profile's creation time, not its name, so renaming
/// moves no data.
/// </summary>
public sealed class LegacyProfile
{
    /// <summary>The JSON property that names the type of an object.</summary>
    private const string TypeName = "$type";

    private readonly RawProfile raw;
    private readonly IDataStorage storage;
    private readonly ISerializer<string> serializer;
    private readonly TimeProvider calendar;
    private readonly Log log;

    /// <summary>A profile without save slots gets one, which becomes the current slot.</summary>
    internal LegacyProfile(RawProfile raw, IDataStorage storage, ISerializer<string> serializer, TimeProvider calendar, Log log)
    {
        (this.raw, this.storage, this.serializer, this.calendar, this.log) = (raw, storage, serializer, calendar, log);
        if (SaveSlotCount > 0) return;
        AddSaveSlot();
        ChangeSaveSlot(0);
    }

    /// <summary>Setting it does not save; <see cref="Rename"/> does.</summary>
    public string Name { get => raw.Name ?? ""; set => raw.Name = value; }

    public DateTime CreationDate => new(TicksAtCreation);

    public long TicksAtCreation => raw.TicksAtCreation;

    public bool AssistMode
    {
        get => raw.AssistMode;
        set
        {
            raw.AssistMode = value;
            SaveRequested.Raise();
        }
    }

    /// <summary>Culture name; null until a language is chosen.</summary>
    public string? Language
    {
        get => raw.Language;
        set
        {
            raw.Language = value;
            SaveRequested.Raise();
        }
    }

    public uint MaxSaveSlot => raw.MaxSaveSlot;

    public uint SaveSlotCount => (uint)raw.SaveSlots.Count;

    /// <summary>The save slot in use, or null.</summary>
    public SaveSlot? CurrentSlot => CurrentSlotIndex == RawProfiles.None ? null : SlotAt(CurrentSlotIndex);

    /// <summary>Setting it raises no event.</summary>
    public uint CurrentSlotIndex { get => raw.Current; set => raw.Current = value; }

    /// <summary>Prefix of all storage keys of this profile.</summary>
    public string InternalKeyCurrentProfilePart => $"Profile.{TicksAtCreation}.";

    /// <summary>Raised when a save slot is selected, even if it is the same one, or when the current slot is removed.</summary>
    public event Action<LegacyProfile>? SaveSlotIndexChanged;

    /// <summary>Raised when the data of a save slot was deleted.</summary>
    public event Action<(LegacyProfile Profile, uint Slot)>? SaveSlotReset;

    /// <summary>Raised when data in the profile list has changed and must be saved.</summary>
    public event Action? SaveRequested;

    public void Rename(string name)
    {
        Name = name;
        SaveRequested.Raise();
    }

    /// <summary>Does not select the new slot.</summary>
    public void AddSaveSlot()
    {
        if (SaveSlotCount >= MaxSaveSlot)
            throw new LegacyProfileException($"Trying to add a save slot to a profile that is above the maximum. Profile: {this}");
        raw.SaveSlots.Add(new RawSaveSlot { Id = raw.NextIdToUse++, TicksAtCreation = calendar.Now.Ticks });
        SaveRequested.Raise();
    }

    /// <summary>Removes a save slot and its data.</summary>
    public void RemoveSaveSlotAt(uint index)
    {
        // Throws for an invalid index before anything is changed.
        var slot = SlotAt(index);
        if (index == CurrentSlotIndex)
        {
            CurrentSlotIndex = RawProfiles.None;
            SaveSlotIndexChanged.Raise(this);
        }
        else if (CurrentSlotIndex != RawProfiles.None && index < CurrentSlotIndex)
        {
            CurrentSlotIndex--;
        }
        CleanSaveSlot(index);
        raw.SaveSlots.RemoveAll(one => one.Id == slot.Id);
        SaveRequested.Raise();
    }

    public void ChangeSaveSlot(uint index)
    {
        Check(index);
        CurrentSlotIndex = index;
        SaveSlotIndexChanged.Raise(this);
    }

    public SaveSlot GetSaveSlotAt(uint index)
    {
        Check(index);
        return SlotAt(index);
    }

    public bool HasSaveId(uint id) => raw.SaveSlots.Exists(slot => slot.Id == id);

    /// <summary>Returns true if the current save slot has data under this key.</summary>
    public bool HasKey(string key) => storage.HasKey(KeyOf(key));

    public void Store<T>(string key, T value) => Store(key, serializer.Serialize(value));

    /// <summary>Stores the text without serialising it.</summary>
    public void Store(string key, string text) => storage.SetString(KeyOf(key), text);

    public T? Read<T>(string key) => HasKey(key)
        ? serializer.Deserialize<T>(storage.GetString(KeyOf(key)))
        : throw new LegacyProfileException($"Request an unstored data. Key requested: {key}. Current profile: {this}");

    public void Erase(string key)
    {
        var full = KeyOf(key);
        if (!storage.HasKey(full)) throw new LegacyProfileException($"Trying to erase unstored data. Key requested: {full}");
        storage.DeleteKey(full);
    }

    /// <summary>Deletes the data of a save slot but keeps the slot.</summary>
    public void CleanSaveSlot(uint index)
    {
        var place = PlaceOf(SlotAt(index));
        foreach (var key in storage.GetAllKeys().Where(key => key.StartsWith(place, StringComparison.Ordinal))) storage.DeleteKey(key);
        SaveSlotReset.Raise((this, index));
    }

    public void CleanCurrentSaveSlot()
    {
        if (CurrentSlot is null) log.Error("Trying to clean empty save slot. Nothing to do...");
        else CleanSaveSlot(CurrentSlotIndex);
    }

    public void CleanAllSaveSlot()
    {
        for (var i = 0u; i < SaveSlotCount; i++) CleanSaveSlot(i);
    }

    /// <summary>Returns the game-specific data of the profile, or null if it has another type.</summary>
    public T? GetUserData<T>() where T : class
    {
        if (raw.UserData is not JObject data || (string?)data[TypeName] != NameOf<T>()) return null;
        var members = (JObject)data.DeepClone();
        members.Remove(TypeName);
        return serializer.Deserialize<T>(members.ToString());
    }

    public void SetUserData<T>(T value) where T : class
    {
        var data = JObject.Parse(serializer.Serialize(value));
        data.AddFirst(new JProperty(TypeName, NameOf<T>()));
        raw.UserData = data;
        SaveUserData();
    }

    public void SaveUserData() => SaveRequested.Raise();

    /// <summary>
    /// For example "Profile: Alice 0 [2] X - " and the date: slot ids with the current one in brackets, X is a free slot.
    /// </summary>
    public override string ToString()
    {
        var text = new StringBuilder($"Profile: {Name}");
        for (var i = 0; i < raw.SaveSlots.Count; i++)
        {
            var id = raw.SaveSlots[i].Id.ToString(CultureInfo.InvariantCulture);
            text.Append(i == CurrentSlotIndex ? $" [{id}]" : $" {id}");
        }
        for (var i = SaveSlotCount; i < MaxSaveSlot; i++) text.Append(" X");
        return text.Append(CultureInfo.CurrentCulture, $" - {CreationDate}").ToString();
    }

    private static string? NameOf<T>() => typeof(T).GetCustomAttribute<StoredAttribute>()?.Name ?? typeof(T).Name;

    private void Check(uint index)
    {
        if (index >= MaxSaveSlot)
        {
            throw new LegacyProfileException("Trying to access a save slot to a profile that is above the maximum authorised. "
                + $"Index: {index} Profile: {this}");
        }
        if (index >= SaveSlotCount) throw new LegacyProfileException($"Trying to access a save slot that is empty. Index: {index} Profile: {this}");
    }

    private SaveSlot SlotAt(uint index)
    {
        var slot = raw.SaveSlots[(int)index];
        return new SaveSlot(slot.Id, slot.TicksAtCreation);
    }

    private string PlaceOf(SaveSlot slot) => $"{InternalKeyCurrentProfilePart}{slot.Id}.";

    private string KeyOf(string key) => CurrentSlot is { } slot
        ? PlaceOf(slot) + key
        : throw new LegacyProfileException($"Cannot construct Key. CurrentSlot is not valid. CurrentProfile: {this}");
}
