namespace Pawnhollow.Shelf;

/// <summary>Brings a scene when it is told to, such as by a button, or as soon as it wakes.</summary>
public sealed class SceneLoader : Component
{
    [Inject] private readonly SceneSystem sceneSystem = null!;

    public SceneField Scene { get; set; } = new();

    /// <summary>Beside the scenes that are there.</summary>
    public bool Additive { get; set; }

    /// <summary>Brings its scene at once when it is created.</summary>
    public bool LoadOnAwake { get; init; }

    /// <summary>Takes the scenes in which the child isn't away first.</summary>
    public bool UnloadInactiveBeforeLoad { get; set; }

    /// <summary>Handed on to the scene that comes.</summary>
    public SceneField SubSceneInjection { get; set; } = new();

    /// <summary>Brings its scene, or another one, behind the transition that belongs there.</summary>
    public SceneAsyncOperation LoadScene(string? name = null, bool? additive = null)
    {
        HandOn();
        return sceneSystem.LoadScene(name ?? Scene.ToString(), additive ?? Additive).UnloadNonActiveBeforeLoad(UnloadInactiveBeforeLoad);
    }

    /// <summary>Brings its scene, or another one, without a transition.</summary>
    public void LoadSceneAtOnce(string? name = null, bool? additive = null)
    {
        HandOn();
        sceneSystem.LoadSceneAtOnce(name ?? Scene.ToString(), additive ?? Additive);
    }

    /// <summary>Goes back to the scene before this one, if there was any.</summary>
    public void LoadPreviousScene(bool additive = false)
    {
        if (sceneSystem.History is [.., var previous, _]) sceneSystem.LoadSceneAtOnce(previous, additive);
    }

    public void UnloadScene(string? name = null) => sceneSystem.UnloadScene(name ?? Scene.ToString());

    protected override void OnCreated()
    {
        if (LoadOnAwake) LoadSceneAtOnce();
    }

    private void HandOn()
    {
        if (SubSceneInjection.IsSet) sceneSystem.BindSubScene(SubSceneInjection);
    }
}
