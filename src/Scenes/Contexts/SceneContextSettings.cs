namespace Pawnhollow.Scenes;

/// <summary>Defines which scenes provide services under a contract name, and which scenes use them.</summary>
public sealed record SceneContextSettings : ISceneParents
{
    /// <summary>The contracts of each scene. If a scene has several entries, the last one counts.</summary>
    public IReadOnlyList<SceneContract> Scenes { get; init; } = [];

    /// <summary>Parent contract of scenes without an entry.</summary>
    public string? FallbackParentContract { get; init; }

    public string? ContractOf(string scene) => Find(scene)?.Contract;

    /// <summary>Whether the settings define the parent of the scene. If not, the loading scene does.</summary>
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
