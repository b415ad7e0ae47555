namespace Pawnhollow.Core;

/// <summary>The record of one object. Savers with additional data derive their own record from it.</summary>
[Stored("SaveData")]
public class SaveData
{
    [Stored("name")] public string Name { get; set; } = "";

    [Stored("version")] public string Version { get; set; } = "";

    /// <summary>Whether the object itself was active.</summary>
    [Stored("active")] public bool Active { get; set; }

    [Stored("fields")] public SaveDataField[] Fields { get; set; } = [];

    /// <summary>Name of the object's template. Null, which is not written, in old records and for objects that come from no map.</summary>
    [Stored("template")] public string Template { get; set; } = null!;
}
