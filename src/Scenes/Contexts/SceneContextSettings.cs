namespace Pawnhollow.Scenes;

/// <summary>Which scenes offer their services under a name, and which ones want to hang there.</summary>
public sealed record SceneContextSettings
{
    /// <summary>Of two entries for a scene the later one counts.</summary>
    public IReadOnlyList<SceneContract> Scenes { get; init; } = [];

    public string? ContractOf(string scene) => Find(scene)?.Contract;

    /// <summary>Whether the scene itself says where it hangs, whoever loads it.</summary>
    public bool HasParentContract(string scene) => !string.IsNullOrEmpty(Find(scene)?.ParentContract);

    /// <summary>The loaded scenes under which this one wants to hang.</summary>
    public IEnumerable<Scene> ParentsOf(string scene, SceneList scenes) =>
        HasParentContract(scene) ? scenes.Loaded.Where(one => ContractOf(one.Name) == Find(scene)!.ParentContract) : [];

    private SceneContract? Find(string scene) => Scenes.LastOrDefault(entry => entry.Scene == scene);
}
