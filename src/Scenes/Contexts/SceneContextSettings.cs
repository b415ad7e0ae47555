namespace Pawnhollow.Scenes;

/// <summary>Which scenes offer their services under a name, and which ones want to hang there.</summary>
public sealed record SceneContextSettings : ISceneParents
{
    /// <summary>Of two entries for a scene the later one counts.</summary>
    public IReadOnlyList<SceneContract> Scenes { get; init; } = [];

    /// <summary>Where scenes hang that no entry names.</summary>
    public string? FallbackParentContract { get; init; }

    public string? ContractOf(string scene) => Find(scene)?.Contract;

    /// <summary>Whether the scene itself says where it hangs, and not the scene from which it is loaded.</summary>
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
