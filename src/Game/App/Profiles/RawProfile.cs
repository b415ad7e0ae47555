using Newtonsoft.Json.Linq;

namespace Pawnhollow;

/// <summary>A child in <see cref="RawProfiles"/>. What it has found lies in a file of its own.</summary>
public sealed class RawProfile
{
    [Stored("name")] public string? Name { get; set; }

    /// <summary>Once a child had its progress here, in its first place.</summary>
    [Stored("saveSlots")] public List<RawSaveSlot> SaveSlots { get; set; } = [];

    [Stored("current")] public uint Current { get; set; }

    [Stored("ticksAtCreation")] public long TicksAtCreation { get; set; }

    [Stored("nextIdToUse")] public uint NextIdToUse { get; set; } = 1;

    [Stored("maxSaveSlot")] public uint MaxSaveSlot { get; set; } = 1;

    /// <summary>Stands in the form. What counts is in the child's own file.</summary>
    [Stored("assistMode")] public bool AssistMode { get; set; }

    /// <summary>None until one was chosen.</summary>
    [Stored("language")] public string? Language { get; set; }

    /// <summary>The name of the child's file, where that is not its <see cref="TicksAtCreation"/>.</summary>
    [Stored("userData")] public JToken? UserData { get; set; }
}
