using System.Globalization;
using System.Reflection;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Shelf;

/// <summary>
/// A child of the first games, with its places for progress. What it keeps in one of them lies beside the list of children, under keys made of
/// the moment in which the child came. So a new name moves nothing.
/// </summary>
public sealed class LegacyProfile
{
    /// <summary>The member of a record that names the type of its object.</summary>
    private const string TypeName = "$type";

    private readonly RawProfile raw;
    private readonly IDataStorage storage;
    private readonly ISerializer<string> serializer;
    private readonly TimeProvider calendar;
    private readonly Log log;

    /// <summary>A child without a place gets its first one at once, and uses it.</summary>
    internal LegacyProfile(RawProfile raw, IDataStorage storage, ISerializer<string> serializer, TimeProvider calendar, Log log)
    {
        (this.raw, this.storage, this.serializer, this.calendar, this.log) = (raw, storage, serializer, calendar, log);
        if (SaveSlotCount > 0) return;
        AddSaveSlot();
        ChangeSaveSlot(0);
    }

    /// <summary>Is not saved before something else is; <see cref="Rename"/> saves it.</summary>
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

    /// <summary>The name of a culture; none until one was chosen.</summary>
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

    /// <summary>The place that is used now, or none.</summary>
    public SaveSlot? CurrentSlot => CurrentSlotIndex == RawProfiles.None ? null : SlotAt(CurrentSlotIndex);

    /// <summary>Where it stands among the places. Nobody hears of a change by this.</summary>
    public uint CurrentSlotIndex { get => raw.Current; set => raw.Current = value; }

    /// <summary>All keys of this child begin with it.</summary>
    public string InternalKeyCurrentProfilePart => $"Profile.{TicksAtCreation}.";

    /// <summary>Another place is used, or the same once more.</summary>
    public event Action<LegacyProfile>? SaveSlotIndexChanged;

    /// <summary>A place has been emptied.</summary>
    public event Action<(LegacyProfile Profile, uint Slot)>? SaveSlotReset;

    /// <summary>Something has changed that the list of children holds.</summary>
    public event Action? SaveRequested;

    public void Rename(string name)
    {
        Name = name;
        SaveRequested.Raise();
    }

    /// <summary>The new place is not used yet.</summary>
    public void AddSaveSlot()
    {
        if (SaveSlotCount >= MaxSaveSlot)
            throw new LegacyProfileException($"Trying to add a save slot to a profile that is above the maximum. Profile: {this}");
        raw.SaveSlots.Add(new RawSaveSlot { Id = raw.NextIdToUse++, TicksAtCreation = calendar.Now.Ticks });
        SaveRequested.Raise();
    }

    /// <summary>Takes a place away, with all that lies in it.</summary>
    public void RemoveSaveSlotAt(uint index)
    {
        // Fails before anything has been changed.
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

    /// <summary>Whether something lies under that key in the place that is used now.</summary>
    public bool HasKey(string key) => storage.HasKey(KeyOf(key));

    public void Store<T>(string key, T value) => Store(key, serializer.Serialize(value));

    /// <summary>Keeps a text as it is.</summary>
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

    /// <summary>Empties a place, which stays.</summary>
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

    /// <summary>What a game keeps of the child; none when it is of another type.</summary>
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

    /// <summary>Such as "Profile: Alice 0 [2] X - " and the date: of three places the second is used, and one is free.</summary>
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
