namespace Pawnhollow.Shelf;

/// <summary>Loads one scene by the loader of its own scene: at the start, at a key, or when it is told to.</summary>
/// <param name="settings">What it does, unless its scene binds other settings.</param>
public sealed class SceneContextMonoLoader(SceneContextMonoLoaderSettings settings) : Component
{
    [Inject] private readonly ISceneContextLoader loader = null!;
    [Inject] private readonly ITransitionerManager transitions = null!;
    [Inject(Optional = true)] private readonly ISceneLoaderAnimation? loaderAnimation = null;
    [Inject(Optional = true)] private readonly SceneContextMonoLoaderSettings settings = settings;

    private bool isLoading;

    public bool IsLoaded { get; private set; }

    /// <summary>Loads the scene, unless it is there or on its way already. What fails is a line in the log.</summary>
    public async Task Load()
    {
        if (isLoading) return;
        if (loader.Registry.Find(settings.SceneToLoad) is not null)
        {
            Game.Log.Warn($"Scene {settings.SceneToLoad} already loaded, skipping load");
            return;
        }
        var log = Game.Log;
        isLoading = true;
        try
        {
            if (loaderAnimation is not null) await loaderAnimation.Animate();
            // This component may go with its scene; who covers the screen stays.
            if (settings.TransitionEnabled) await transitions.Transition(_ => LoadScene());
            else await LoadScene();
            IsLoaded = true;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            log.Fail(exception, $"The scene {settings.SceneToLoad}");
        }
        finally
        {
            isLoading = false;
        }
    }

    protected override void Created()
    {
        if (settings.LoadOnEvent == LoadEvent.Escape) Thing.Add(new KeyTaker(Key.Escape, Begin));
        if (settings.LoadOnEvent == LoadEvent.Created) Begin();
    }

    protected override void Started()
    {
        if (settings.LoadOnEvent == LoadEvent.FirstFrame) Begin();
    }

    private void Begin() => _ = Run(Load);

    private Task LoadScene() => settings.AncestorContextContractOrSceneName is { Length: > 0 } ancestor
        ? loader.LoadSceneInAncestorContext(ancestor, settings.SceneToLoad, settings.Relationship, settings.How)
        : loader.LoadScene(settings.SceneToLoad, settings.Relationship, settings.How);
}
