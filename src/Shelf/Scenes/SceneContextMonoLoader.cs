namespace Pawnhollow.Shelf;

/// <summary>Loads one scene by the loader of its own scene: at the start, at a key, or when it is told to.</summary>
/// <param name="settings">What it does, unless its scene binds other settings.</param>
public sealed class SceneContextMonoLoader(SceneContextMonoLoaderSettings settings) : Component
{
    [Inject] private readonly ISceneContextLoader loader = null!;
    [Inject] private readonly ITransitionerManager transitions = null!;
    [Inject(Optional = true)] private readonly ISceneLoaderAnimation? loaderAnimation = null;

    private bool isLoading;

    [Inject(Optional = true)] public SceneContextMonoLoaderSettings Settings { get; private set; } = settings;

    public bool IsLoaded { get; private set; }

    /// <summary>Loads the scene, unless it is there or on its way already. What fails is a line in the log.</summary>
    public async Task Load()
    {
        if (isLoading) return;
        if (loader.Registry.Find(Settings.SceneToLoad) is not null)
        {
            Game.Log.Warn($"Scene {Settings.SceneToLoad} already loaded, skipping load");
            return;
        }
        var log = Game.Log;
        isLoading = true;
        try
        {
            if (loaderAnimation is not null) await loaderAnimation.Animate();
            // This component may go with its scene; who covers the screen stays.
            if (Settings.TransitionEnabled) await transitions.Transition(_ => LoadScene());
            else await LoadScene();
            IsLoaded = true;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            log.Error(exception, $"The scene {Settings.SceneToLoad}");
        }
        finally
        {
            isLoading = false;
        }
    }

    protected override void OnCreated()
    {
        if (Settings.LoadOnEvent == LoadEvent.Escape) GameObject.Add(new KeyHandler(Key.Escape, Begin));
        if (Settings.LoadOnEvent == LoadEvent.Created) Begin();
    }

    protected override void OnStarted()
    {
        if (Settings.LoadOnEvent == LoadEvent.FirstFrame) Begin();
    }

    private void Begin() => _ = Run(Load);

    private Task LoadScene() => Settings.AncestorContextContractOrSceneName is { Length: > 0 } ancestor
        ? loader.LoadSceneInAncestorContext(ancestor, Settings.SceneToLoad, Settings.Relationship, Settings.How)
        : loader.LoadScene(Settings.SceneToLoad, Settings.Relationship, Settings.How);
}
