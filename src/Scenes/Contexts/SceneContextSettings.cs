namespace Pawnhollow.Scenes;

/// <summary>Defines which scenes provide services under a contract name, and which scenes use them.</summary>
public sealed record SceneContextSettings : ISceneParents
{
    /// <summary>
    /// For each scene, the name under which it provides its services, and the name of those that it uses. If a scene has several entries,
    /// the last one counts.
    /// </summary>
    public IReadOnlyList<SceneContract> Scenes { get; init; } = [];

    /// <summary>The name of the services that a scene without an entry uses; null for those of the game only.</summary>
    public string? FallbackParentContract { get; init; }

    public string? ContractOf(string scene) => Find(scene)?.Contract;

    /// <summary>Whether an entry defines the parent of the scene. If not, the code that loads the scene may choose the parent.</summary>
    public bool HasParentContract(string scene) => !string.IsNullOrEmpty(Find(scene)?.ParentContract);

    public IReadOnlyList<string> ParentsOf(string scene)
    {
        var contract = Find(scene) is { } row ? row.ParentContract : FallbackParentContract;
        return string.IsNullOrEmpty(contract)
            ? []
            : [.. Scenes.Select(entry => entry.Scene).Distinct().Where(one => ContractOf(one) == contract)];
    }

    private SceneContract? Find(string scene) => Scenes.LastOrDefault(entry => entry.Scene == scene);
}
