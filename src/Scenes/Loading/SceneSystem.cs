using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>
/// Brings the child from scene to scene, behind the transition that belongs between the two. The work is its own, so it goes
/// on when the button that asked for it disappears with the old scene.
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
        game.Scenes.SceneLoaded += Arrived;
        if (game.Scenes.Active is { } active) Arrived(active);
    }

    /// <summary>The scenes that came, oldest first.</summary>
    public IReadOnlyList<string> History => history;

    /// <summary>The scenes on their way.</summary>
    public IReadOnlyList<string> LoadingQueue => loadingQueue;

    /// <summary>Scenes that stay whatever comes.</summary>
    public List<Scene> ExclusionList { get; } = [];

    /// <summary>Brings a scene behind its transition. Say more about it on what this returns.</summary>
    /// <param name="name">By which content knows it.</param>
    /// <param name="additive">Beside the scenes that are there; otherwise it takes their place.</param>
    /// <param name="from">The scene that is left, for the choice of the transition; otherwise the active one.</param>
    /// <param name="setActive">The child is in it from now on. One that takes the place of others always is the active one.</param>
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
            // At once: a second finger, or a second tap, would otherwise still find what leads elsewhere.
            var cover = Cover(from ?? game.Scenes.Active?.Name ?? "", operation);
            // The caller says in this frame how the scene shall come.
            await Frame();
            await Bring(operation, additive, setActive, await cover);
        });
        return operation;
    }

    /// <summary>Brings a scene without any transition.</summary>
    public void LoadSceneAtOnce(string name, bool additive = false)
    {
        Enqueue(name);
        _ = routineScope.Run(async () =>
        {
            try
            {
                await game.Scenes.Load(await Pass(name), How(additive));
                loadingQueue.Remove(name);
            }
            catch when (!routineScope.HasEnded)
            {
                loadingQueue.Remove(name);
                await FindWayOut(name);
                throw;
            }
        });
    }

    public void UnloadScene(string name)
    {
        if (game.Scenes.Find(name) is { } scene) game.Scenes.Unload(scene);
    }

    /// <summary>Hands a scene's name on to the next scene, whose objects can have it injected.</summary>
    public void BindSubScene(SceneField subScene)
    {
        game.Services.Unbind<SceneField>();
        game.Services.Bind(subScene);
        injectedSubScene = subScene.SceneName;
    }

    public void Dispose() => game.Scenes.SceneLoaded -= Arrived;

    /// <summary>Loads a scene. Should it break when the scene before has gone, the child comes to the fallback scene.</summary>
    internal Routine<Scene> LoadOrGoBack(string name, SceneLoadOptions how) => routineScope.Run(async () =>
    {
        try
        {
            return await game.Scenes.Load(name, how);
        }
        catch when (!routineScope.HasEnded)
        {
            await FindWayOut(name);
            throw;
        }
    });

    private async Task Bring(SceneAsyncOperation operation, bool additive, bool setActive, TransitionScreen? screen)
    {
        try
        {
            await Load(operation, additive, setActive);
        }
        catch (Exception exception) when (!routineScope.HasEnded)
        {
            game.Log.Error(exception, $"The scene {operation.Name}");
            loadingQueue.Remove(operation.Name);
            operation.Fail(exception);
            await FindWayOut(operation.Name);
        }
        if (screen is not null) await Uncover(screen, operation.IsDone);
        if (operation.IsDone) operation.EndOutro();
        LogMemory("End Process");
    }

    private async Task Load(SceneAsyncOperation operation, bool additive, bool setActive)
    {
        if (operation.WhenCovered is { } work) await work();
        var name = await Pass(operation.Name);
        if (operation.Decide is { } decide) name = decide();
        if (operation.AutoUnload)
        {
            var (active, before) = (game.Scenes.Active, game.Scenes.Loaded.ToArray());
            LogMemory("Start AutoUnload");
            game.Scenes.UnloadOthers(name, scene => scene.Name == active?.Name || ExclusionList.Contains(scene));
            LogMemory($"End AutoUnload scene -> {string.Join(", ", before.Except(game.Scenes.Loaded).Select(scene => scene.Name))}");
        }
        operation.EndIntro();
        LogMemory($"Start Load scene -> {name}");
        var scene = await game.Scenes.Load(name, How(additive) with
        {
            CanActivate = () => operation.AllowSceneActivation,
            Progress = operation,
        });
        loadingQueue.Remove(operation.Name);
        operation.Arrive(scene);
        if (setActive) game.Scenes.Active = scene;
        operation.Settle();
        LogMemory($"End Load scene -> {name}");
    }

    /// <summary>Whoever looks for a scene that takes too much, or gives nothing back, finds it in the log.</summary>
    private void LogMemory(string step)
    {
        if (game.Services.Find<MemoryInfoSystem>() is { } memory) game.Log.Info(memory.DumpMemoryInfo($" {nameof(LoadScene)} : {step}"));
    }

    private async Task<string> Pass(string name) => game.Services.Find<ISceneRedirect>() is { } redirect ? await redirect.Redirect(name) : name;

    /// <summary>Covers the screen, if anything belongs between the two scenes. A broken cover does not keep the game from going on.</summary>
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
            game.Log.Error(exception, $"The transition {transition.Transitioner}");
            gameObject?.Destroy();
            return null;
        }
    }

    /// <summary>Whatever happens, the cover is gone in the end, and with it what kept the touches away.</summary>
    private async Task Uncover(TransitionScreen screen, bool hasArrived)
    {
        try
        {
            if (hasArrived)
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
            game.Log.Error(exception, $"The transition {screen.Transition!.Transitioner}");
        }
        finally
        {
            screen.GameObject.Destroy();
        }
    }

    /// <summary>A scene can break when the others are gone already. A child must not stay in the void.</summary>
    private async Task FindWayOut(string broken)
    {
        if (settings.FallbackScene is not { } fallback || fallback == broken || loadingQueue.Count > 0
            || game.Scenes.Loaded.Any(scene => !scene.IsContext && !ExclusionList.Contains(scene))) return;
        try
        {
            await game.Scenes.Load(fallback, How(additive: false));
        }
        catch (Exception exception) when (!routineScope.HasEnded)
        {
            game.Log.Error(exception, $"The scene {fallback}");
        }
    }

    private SceneLoadOptions How(bool additive) => new() { Additive = additive, KeepLoaded = ExclusionList.Contains };

    private void Enqueue(string name)
    {
        if (loadingQueue.Contains(name)) throw new ArgumentException($"Scene {name} already loading");
        loadingQueue.Add(name);
    }

    private void Arrived(Scene scene)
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
