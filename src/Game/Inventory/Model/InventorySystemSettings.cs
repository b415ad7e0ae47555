namespace Pawnhollow;

/// <summary>With what a child begins, and what helps those who try out boards.</summary>
public sealed record InventorySystemSettings(Inventory InventoryOnAwake)
{
    /// <summary>Play changes the given inventories themselves instead of copies.</summary>
    public bool SaveDuringPlay { get; init; }

    /// <summary>Scenes can bring an inventory of their own.</summary>
    public bool DebugMode { get; init; }

    /// <summary>The inventories by the names of the scenes that bring them.</summary>
    public IReadOnlyDictionary<string, Inventory> DebugSceneMappings { get; init; } = new Dictionary<string, Inventory>();
}
