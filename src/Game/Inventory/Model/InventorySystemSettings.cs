namespace Pawnhollow;

/// <summary>The initial inventory, and options for testing boards.</summary>
public sealed record InventorySystemSettings(Inventory InventoryOnAwake)
{
    /// <summary>Modifies the given inventories themselves instead of copies.</summary>
    public bool SaveDuringPlay { get; init; }

    /// <summary>Whether <see cref="DebugSceneMappings"/> are used.</summary>
    public bool DebugMode { get; init; }

    /// <summary>Inventories to use for certain scenes, by scene name.</summary>
    public IReadOnlyDictionary<string, Inventory> DebugSceneMappings { get; init; } = new Dictionary<string, Inventory>();
}
