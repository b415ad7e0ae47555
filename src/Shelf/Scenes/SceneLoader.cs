namespace Pawnhollow.Shelf;

/// <summary>Loads or unloads a scene on request, for example from a button, or loads it on creation.</summary>
public sealed class SceneLoader : Component
{
    [Inject] private readonly SceneSystem sceneSystem = null!;

    public SceneField Scene { get; set; } = new();

    /// <summary>Keeps the scenes that are loaded already.</summary>
    public bool Additive { get; set; }

    /// <summary>Loads the scene on creation, without a transition.</summary>
    public bool LoadOnAwake { get; init; }

    /// <summary>Unloads all scenes but the active one before loading.</summary>
    public bool UnloadInactiveBeforeLoad { get; set; }

    /// <summary>Name of a further scene, which objects of the loaded scene can inject.</summary>
    public SceneField SubSceneInjection { get; set; } = new();

    /// <summary>Loads <see cref="Scene"/>, or the scene with the given name, with its transition.</summary>
    public SceneAsyncOperation LoadScene(string? name = null, bool? additive = null)
    {
        PassOnSceneEvents();
        return sceneSystem.LoadScene(name ?? Scene.ToString(), additive ?? Additive).UnloadNonActiveBeforeLoad(UnloadInactiveBeforeLoad);
    }

    /// <summary>Loads <see cref="Scene"/>, or the scene with the given name, without a transition.</summary>
    public void LoadSceneAtOnce(string? name = null, bool? additive = null)
    {
        PassOnSceneEvents();
        sceneSystem.LoadSceneAtOnce(name ?? Scene.ToString(), additive ?? Additive);
    }

    /// <summary>Loads the previous scene of the history, if there is one.</summary>
    public void LoadPreviousScene(bool additive = false)
    {
        if (sceneSystem.History is [.., var previous, _]) sceneSystem.LoadSceneAtOnce(previous, additive);
    }

    public void UnloadScene(string? name = null) => sceneSystem.UnloadScene(name ?? Scene.ToString());

    protected override void OnCreated()
    {
        if (LoadOnAwake) LoadSceneAtOnce();
    }

    private void PassOnSceneEvents()
    {
        if (SubSceneInjection.IsSet) sceneSystem.BindSubScene(SubSceneInjection);
    }
}
