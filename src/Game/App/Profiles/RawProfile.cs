using Newtonsoft.Json.Linq;

namespace Pawnhollow;

/// <summary>Stored form of a profile in <see cref="RawProfiles"/>. The progress has a file of its own.</summary>
public sealed class RawProfile
{
    [Stored("name")] public string? Name { get; set; }

    /// <summary>Kept for the format. The first versions stored the progress in the first slot.</summary>
    [Stored("saveSlots")] public List<RawSaveSlot> SaveSlots { get; set; } = [];

    [Stored("current")] public uint Current { get; set; }

    [Stored("ticksAtCreation")] public long TicksAtCreation { get; set; }

    [Stored("nextIdToUse")] public uint NextIdToUse { get; set; } = 1;

    [Stored("maxSaveSlot")] public uint MaxSaveSlot { get; set; } = 1;

    /// <summary>Kept for the format, not used. The current value is in the profile's file.</summary>
    [Stored("assistMode")] public bool AssistMode { get; set; }

    /// <summary>Null until a language is chosen.</summary>
    [Stored("language")] public string? Language { get; set; }

    /// <summary>The name of the profile's file, if that is not <see cref="TicksAtCreation"/>.</summary>
    [Stored("userData")] public JToken? UserData { get; set; }
}
