namespace Pawnhollow.Shelf;

/// <summary>Loads one scene by the loader of its own scene: at the start, at a key, or when it is told to.</summary>
/// <param name="sceneToLoad">The name of the scene.</param>
public sealed class SceneContextMonoLoader(string sceneToLoad) : Component
{
    [Inject] private readonly ISceneContextLoader loader = null!;
    [Inject] private readonly ITransitionerManager transitions = null!;
    [Inject(Optional = true)] private readonly ISceneLoaderAnimation? loaderAnimation = null;

    private bool isLoading;

    public LoadEvent LoadOnEvent { get; init; }

    public bool TransitionEnabled { get; init; }

    public ContextRelationship Relationship { get; init; } = ContextRelationship.Child;

    /// <summary>The scene above this one that shall load it instead.</summary>
    public string? AncestorContextContractOrSceneName { get; init; }

    public SceneLoad? How { get; init; }

    public bool IsLoaded { get; private set; }

    /// <summary>Loads the scene, unless it is there or on its way already. What fails is a line in the log.</summary>
    public async Task Load()
    {
        if (isLoading) return;
        if (loader.Registry.Find(sceneToLoad) is not null)
        {
            Game.Log.Warn($"Scene {sceneToLoad} already loaded, skipping load");
            return;
        }
        var log = Game.Log;
        isLoading = true;
        try
        {
            if (loaderAnimation is not null) await loaderAnimation.Animate();
            // This component may go with its scene; who covers the screen stays.
            if (TransitionEnabled) await transitions.Transition(_ => LoadScene());
            else await LoadScene();
            IsLoaded = true;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            log.Fail(exception, $"The scene {sceneToLoad}");
        }
        finally
        {
            isLoading = false;
        }
    }

    protected override void Created()
    {
        if (LoadOnEvent == LoadEvent.Escape) Thing.Add(new KeyTaker(Key.Escape, Begin));
        if (LoadOnEvent == LoadEvent.Created) Begin();
    }

    protected override void Started()
    {
        if (LoadOnEvent == LoadEvent.FirstFrame) Begin();
    }

    private void Begin() => _ = Run(Load);

    private Task LoadScene() => string.IsNullOrEmpty(AncestorContextContractOrSceneName)
        ? loader.LoadScene(sceneToLoad, Relationship, How)
        : loader.LoadSceneInAncestorContext(AncestorContextContractOrSceneName, sceneToLoad, Relationship, How);
}
