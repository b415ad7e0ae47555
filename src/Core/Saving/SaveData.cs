namespace Pawnhollow.Core;

/// <summary>What is saved of one object. A saver with more to keep derives its own record from this.</summary>
[Stored("SaveData")]
public class SaveData
{
    [Stored("name")] public string Name { get; set; } = "";

    [Stored("version")] public string Version { get; set; } = "";

    /// <summary>Whether the object itself was awake.</summary>
    [Stored("active")] public bool Active { get; set; }

    [Stored("fields")] public SaveDataField[] Fields { get; set; } = [];
}
