namespace Pawnhollow.Shelf;

/// <summary>
/// Loads one scene with the loader of its own scene: on creation, at the first frame, on Escape, or when <see cref="Load"/> is called.
/// </summary>
/// <param name="settings">Used unless the scene binds other settings.</param>
public sealed class SceneContextMonoLoader(SceneContextMonoLoaderSettings settings) : Component
{
    [Inject] private readonly ISceneContextLoader loader = null!;
    [Inject] private readonly ITransitionerManager transitions = null!;
    [Inject(Optional = true)] private readonly ISceneLoaderAnimation? loaderAnimation = null;

    private KeyHandler? escape;
    private bool isLoading;

    [Inject(Optional = true)] public SceneContextMonoLoaderSettings Settings { get; private set; } = settings;

    /// <summary>When the scene is loaded automatically. A change has no effect if the new event has already passed.</summary>
    public LoadEvent LoadOnEvent
    {
        get => Settings.LoadOnEvent;
        set
        {
            Settings = Settings with { LoadOnEvent = value };
            escape?.Enabled = value == LoadEvent.Escape;
        }
    }

    public bool IsLoaded { get; private set; }

    /// <summary>Loads the scene unless it is loaded or loading already. Errors are logged, not thrown.</summary>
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
            // This component may be destroyed with its scene. The transition manager outlives it.
            if (Settings.TransitionEnabled) await transitions.Transition(_ => LoadScene());
            else await LoadScene();
            IsLoaded = true;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            log.Error(exception, $"Loading the scene {Settings.SceneToLoad} failed");
        }
        finally
        {
            isLoading = false;
        }
    }

    protected override void OnCreated()
    {
        escape = new KeyHandler(Key.Escape, Begin) { Enabled = LoadOnEvent == LoadEvent.Escape };
        GameObject.Add(escape);
        if (LoadOnEvent == LoadEvent.Created) Begin();
    }

    protected override void OnStarted()
    {
        if (LoadOnEvent == LoadEvent.FirstFrame) Begin();
    }

    private void Begin() => _ = Run(Load);

    private Task LoadScene() => Settings.AncestorContextContractOrSceneName is { Length: > 0 } ancestor
        ? loader.LoadSceneInAncestorContext(ancestor, Settings.SceneToLoad, Settings.Relationship, Settings.How)
        : loader.LoadScene(Settings.SceneToLoad, Settings.Relationship, Settings.How);
}
