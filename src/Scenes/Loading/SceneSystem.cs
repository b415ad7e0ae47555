using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>
/// Loads scenes behind transition screens. Loading runs on this object, so it continues when the button that started it is destroyed with
/// the old scene.
/// </summary>
public sealed class SceneSystem : IDisposable
{
    private readonly Game game;
    private readonly RoutineScope routineScope;
    private readonly SceneSystemSettings settings;
    private readonly List<string> history = [];
    private readonly List<string> loadingQueue = [];
    private string? injectedSubScene;

    public SceneSystem(Game game, RoutineScope routineScope, SceneSystemSettings settings)
    {
        this.game = game;
        this.routineScope = routineScope;
        this.settings = settings;
        game.Scenes.SceneLoaded += OnSceneLoaded;
        if (game.Scenes.Active is { } active) OnSceneLoaded(active);
    }

    /// <summary>Names of the scenes that were loaded, oldest first.</summary>
    public IReadOnlyList<string> History => history;

    /// <summary>Names of the scenes that are being loaded.</summary>
    public IReadOnlyList<string> LoadingQueue => loadingQueue;

    /// <summary>Scenes that are never unloaded to make room for others.</summary>
    public List<Scene> ExclusionList { get; } = [];

    /// <summary>Loads a scene behind its transition screen. Set further options on the returned operation in the same frame.</summary>
    /// <param name="name">Name of the scene in the content.</param>
    /// <param name="additive">Whether to keep the loaded scenes. Otherwise the new scene replaces them.</param>
    /// <param name="from">The scene that the player leaves, to choose the transition; by default the active one.</param>
    /// <param name="setActive">Whether an additive scene becomes the active one. A scene that replaces others always does.</param>
    public SceneAsyncOperation LoadScene(string name, bool additive = false, string? from = null, bool setActive = false)
    {
        var operation = new SceneAsyncOperation(name);
        LogMemory("Start Process");
        _ = routineScope.Run(async () =>
        {
            try
            {
                Enqueue(name);
            }
            catch (ArgumentException exception)
            {
                operation.Fail(exception);
                throw;
            }
            // Cover the screen at once: otherwise a second tap could still press a button that leads elsewhere.
            var cover = Cover(from ?? game.Scenes.Active?.Name ?? "", operation);
            // The caller sets the options of the operation in this frame.
            await Frame();
            await LoadAndUncover(operation, additive, setActive, await cover);
        });
        return operation;
    }

    /// <summary>Loads a scene without a transition.</summary>
    public void LoadSceneAtOnce(string name, bool additive = false)
    {
        Enqueue(name);
        _ = routineScope.Run(async () =>
        {
            try
            {
                await game.Scenes.Load(await Redirect(name), CreateOptions(additive));
                loadingQueue.Remove(name);
            }
            catch when (!routineScope.HasEnded)
            {
                loadingQueue.Remove(name);
                await LoadFallbackScene();
                throw;
            }
        });
    }

    public void UnloadScene(string name)
    {
        if (game.Scenes.Find(name) is { } scene) game.Scenes.Unload(scene);
    }

    /// <summary>Binds the name of a scene until that scene is loaded, so that objects of the next scene can inject it.</summary>
    public void BindSubScene(SceneField subScene)
    {
        game.Services.Unbind<SceneField>();
        game.Services.Bind(subScene);
        injectedSubScene = subScene.SceneName;
    }

    public void Dispose() => game.Scenes.SceneLoaded -= OnSceneLoaded;

    /// <summary>Loads a scene. If that fails after the previous scene was unloaded, loads the fallback scene.</summary>
    public Routine<Scene> LoadOrGoBack(string name, SceneLoadOptions how) => routineScope.Run(async () =>
    {
        try
        {
            return await game.Scenes.Load(name, how);
        }
        catch when (!routineScope.HasEnded)
        {
            await LoadFallbackScene();
            throw;
        }
    });

    private async Task LoadAndUncover(SceneAsyncOperation operation, bool additive, bool setActive, TransitionScreen? screen)
    {
        try
        {
            await Load(operation, additive, setActive);
        }
        catch (Exception exception) when (!routineScope.HasEnded)
        {
            game.Log.Error(exception, $"Loading the scene {operation.Name} failed");
            loadingQueue.Remove(operation.Name);
            operation.Fail(exception);
            await LoadFallbackScene();
        }
        if (screen is not null) await Uncover(screen, operation.IsDone);
        if (operation.IsDone) operation.EndOutro();
        LogMemory("End Process");
    }

    private async Task Load(SceneAsyncOperation operation, bool additive, bool setActive)
    {
        if (operation.WhenCovered is { } work) await work();
        var name = await Redirect(operation.Name);
        if (operation.ChooseScene is { } decide) name = decide();
        if (operation.AutoUnload)
        {
            var (active, before) = (game.Scenes.Active, game.Scenes.Loaded.ToArray());
            LogMemory("Start AutoUnload");
            game.Scenes.UnloadOthers(name, scene => scene.Name == active?.Name || ExclusionList.Contains(scene));
            LogMemory($"End AutoUnload scene -> {string.Join(", ", before.Except(game.Scenes.Loaded).Select(scene => scene.Name))}");
        }
        operation.EndIntro();
        LogMemory($"Start Load scene -> {name}");
        var scene = await game.Scenes.Load(name, CreateOptions(additive) with
        {
            CanActivate = () => operation.AllowSceneActivation,
            Progress = operation,
        });
        loadingQueue.Remove(operation.Name);
        operation.SetLoaded(scene);
        if (setActive) game.Scenes.Active = scene;
        operation.RaiseLoadingComplete();
        LogMemory($"End Load scene -> {name}");
    }

    /// <summary>Logs the memory use of each step, to find scenes that use too much or don't release it.</summary>
    private void LogMemory(string step)
    {
        if (game.Services.Find<MemoryInfoSystem>() is { } memory) game.Log.Info(memory.DumpMemoryInfo($" {nameof(LoadScene)} : {step}"));
    }

    private async Task<string> Redirect(string name) => game.Services.Find<ISceneRedirect>() is { } redirect ? await redirect.Redirect(name) : name;

    /// <summary>
    /// Shows the transition screen, if one is defined for these scenes. Its failure is logged and does not stop the load.
    /// </summary>
    private async Task<TransitionScreen?> Cover(string from, SceneAsyncOperation operation)
    {
        if (!settings.TransitionsEnabled || settings.Transitions.GetTransition(from, operation.Name) is not { } transition) return null;
        GameObject? gameObject = null;
        try
        {
            gameObject = game.Content.Get<TransitionerTemplate>(transition.Transitioner)().GameObject;
            var screen = gameObject.Find<TransitionScreen>() ?? gameObject.AddComponent(new TransitionScreen());
            game.Scenes.PersistentScene.Add(gameObject);
            await screen.Intro(transition, from, operation.Name);
            _ = screen.Run(() => screen.Loading(operation));
            return screen;
        }
        catch (Exception exception) when (!routineScope.HasEnded)
        {
            game.Log.Error(exception, $"The transition {transition.Transitioner} failed to cover the screen");
            gameObject?.Destroy();
            return null;
        }
    }

    /// <summary>Removes the transition screen even if its animation fails, because it blocks all input.</summary>
    private async Task Uncover(TransitionScreen screen, bool isLoaded)
    {
        try
        {
            if (isLoaded)
            {
                if (screen.Transition!.OutroMode == OutroMode.AllScenesLoaded) await Until(() => loadingQueue.Count == 0);
                await RealSeconds(screen.Transition.OutroDelay);
                await screen.Outro();
            }
            else
            {
                await screen.Leave();
            }
        }
        catch (Exception exception) when (!routineScope.HasEnded)
        {
            game.Log.Error(exception, $"The transition {screen.Transition!.Transitioner} failed to uncover the screen");
        }
        finally
        {
            screen.GameObject.Destroy();
        }
    }

    /// <summary>
    /// Loads the fallback scene if no other scene is left, so that the player is not stuck on an empty screen. If it is the one that has
    /// failed, tries once more: the cause may have been the work before the load.
    /// </summary>
    private async Task LoadFallbackScene()
    {
        if (settings.FallbackScene is not { } fallback || loadingQueue.Count > 0
            || game.Scenes.Loaded.Any(scene => !scene.IsContext && !ExclusionList.Contains(scene))) return;
        try
        {
            await game.Scenes.Load(fallback, CreateOptions(additive: false));
        }
        catch (Exception exception) when (!routineScope.HasEnded)
        {
            game.Log.Error(exception, $"Loading the fallback scene {fallback} failed");
        }
    }

    private SceneLoadOptions CreateOptions(bool additive) => new() { Additive = additive, KeepLoaded = ExclusionList.Contains };

    private void Enqueue(string name)
    {
        if (loadingQueue.Contains(name)) throw new ArgumentException($"Scene {name} already loading");
        loadingQueue.Add(name);
    }

    private void OnSceneLoaded(Scene scene)
    {
        loadingQueue.Remove(scene.Name);
        if (!scene.IsContext && (history.Count == 0 || history[^1] != scene.Name))
        {
            history.Add(scene.Name);
            if (history.Count >= settings.HistoryCapacity) history.RemoveAt(0);
        }
        if (injectedSubScene != scene.Name) return;
        game.Services.Unbind<SceneField>();
        injectedSubScene = null;
    }
}
