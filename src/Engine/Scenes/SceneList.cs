namespace Pawnhollow.Engine;

/// <summary>Loads and unloads the scenes of a game. Several can be loaded side by side.</summary>
public sealed class SceneList
{
    private readonly Game game;
    private readonly List<Scene> loaded = [];
    private readonly RoutineScope routineScope;
    private Scene? active;

    internal SceneList(Game game)
    {
        this.game = game;
        routineScope = new RoutineScope(game.WaitScheduler, () => "Scenes");
        PersistentScene = new Scene(game, "Home", new Container(game.Services));
    }

    /// <summary>Holds objects that survive every scene change. It is not part of <see cref="Loaded"/>.</summary>
    public Scene PersistentScene { get; }

    /// <summary>All loaded scenes, in the order in which they were loaded.</summary>
    public IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>
    /// The scene in which the player is. Each load that replaces the other scenes sets it; after an additive load, set it yourself. When it
    /// is unloaded, the scene before it becomes active again.
    /// </summary>
    public Scene? Active
    {
        get => active.IfAlive();
        set => active = value;
    }

    /// <summary>Raised when all objects of the scene have been created and enabled.</summary>
    public event Action<Scene>? SceneLoaded;

    public event Action<Scene>? SceneUnloaded;

    public Scene? Find(string name) => loaded.Find(scene => scene.Name == name);

    /// <summary>Returns all components of this class or interface in all scenes, including <see cref="PersistentScene"/>.</summary>
    public IEnumerable<T> All<T>(bool includeInactive = false) where T : class =>
        loaded.ToArray().Append(PersistentScene).SelectMany(scene => scene.All<T>(includeInactive));

    /// <summary>
    /// Loads a scene by its name in the game's content. The routine belongs to the game, so it continues when the caller is destroyed with
    /// the old scene.
    /// </summary>
    public Routine<Scene> Load(string name, SceneLoadOptions? options = null) => Load(name, Template(name), options);

    public Routine<Scene> Load(string name, SceneTemplate template, SceneLoadOptions? options = null) => routineScope.Run(async () =>
    {
        options ??= new SceneLoadOptions();
        // Begin one frame later, so that the caller can finish before its own scene is unloaded.
        await Frame();
        await template.Prepare(game, options.Progress ?? new Progress());
        if (options.CanActivate is { } canActivate && !canActivate()) await Until(canActivate);
        // Prepare the parents that must be loaded with this scene. Check only now which are missing: some may have been unloaded during the
        // wait.
        for (var above = MissingParent(name); above is not null; above = MissingParent(above))
            await Template(above).Prepare(game, new Progress());
        // A parent scene was unloaded during the load. The new scene would use the services of a profile that is no longer active.
        if (options.Parents.Any(parent => parent.IsDisposed)) throw new ObjectDestroyedException($"A parent scene of {name}");
        var parents = options.Parents.Count > 0 ? options.Parents : GetOrLoadParents(name);
        if (!options.Additive) UnloadOthers(options.KeepLoaded, parents);
        game.Display.RefreshCover();
        var scene = CreateScene(name, template, parents, options);
        options.Progress?.Report(1);
        return scene;
    });

    /// <summary>Unloads a scene and destroys its objects immediately. Scenes that inherit its services are unloaded first.</summary>
    public void Unload(Scene scene)
    {
        foreach (var below in Enumerable.Reverse(loaded).ToArray())
        {
            if (below != scene && below.Services.IsSameOrDescendantOf(scene.Services)) Unload(below);
        }
        var index = loaded.IndexOf(scene);
        if (index < 0) return;
        loaded.RemoveAt(index);
        scene.End();
        if (active == scene) active = loaded.Take(index).LastOrDefault(IsVisible) ?? loaded.Find(IsVisible);
        SceneUnloaded.Raise(scene);

        static bool IsVisible(Scene one) => !one.IsContext;
    }

    /// <summary>
    /// Unloads all scenes except those selected by <paramref name="keeps"/>, their parents, and the parents of the scene
    /// <paramref name="next"/>. If none of the possible parents of that scene is loaded, loads the first one.
    /// </summary>
    public void UnloadOthers(string next, Func<Scene, bool> keeps) => UnloadOthers(keeps, GetOrLoadParents(next));

    internal void Step()
    {
        PersistentScene.Services.Step();
        for (var i = 0; i < loaded.Count; i++) loaded[i].Services.Step();
    }

    internal void End()
    {
        routineScope.Dispose();
        active = null;
        foreach (var scene in loaded.ToArray()) Unload(scene);
        PersistentScene.End();
    }

    private SceneTemplate Template(string name) => game.Content.Find<SceneTemplate>(name) ?? throw new ArgumentException(
        $"There is no scene \"{name}\". Available scenes: {string.Join(", ", game.Content.Names<SceneTemplate>())}.", nameof(name));

    private Scene CreateScene(string name, SceneTemplate template, IReadOnlyList<Container> parents, SceneLoadOptions options)
    {
        var scene = new Scene(game, name, new Container(parents), template.IsContext);
        try
        {
            options.Install?.Invoke(scene.Services);
            template.Install(scene.Services);
            options.InstallLate?.Invoke(scene.Services);
            game.Display.RefreshCover();
            loaded.Add(scene);
            if (!scene.IsContext && (!options.Additive || Active is null)) Active = scene;
            scene.Begin(template.Build);
        }
        catch
        {
            // Remove the incomplete scene: the player could not play in it.
            if (loaded.Contains(scene)) Unload(scene);
            else scene.End();
            throw;
        }
        SceneLoaded.Raise(scene);
        scene.Services.Start();
        return scene;
    }

    /// <summary>Returns the parent that must be loaded first, or null if there is none to load.</summary>
    private string? MissingParent(string name)
    {
        var names = game.Services.Find<ISceneParents>()?.ParentsOf(name) ?? [];
        return loaded.Exists(scene => names.Contains(scene.Name)) ? null : names.FirstOrDefault();
    }

    /// <summary>
    /// Returns the service containers of the scene's parents. If none of the possible parents is loaded, loads the first one.
    /// </summary>
    private IReadOnlyList<Container> GetOrLoadParents(string name)
    {
        var names = game.Services.Find<ISceneParents>()?.ParentsOf(name) ?? [];
        if (names.Count == 0) return [game.Services];
        var parents = loaded.Where(scene => names.Contains(scene.Name)).ToArray();
        if (parents.Length == 0)
            parents = [CreateScene(names[0], Template(names[0]), GetOrLoadParents(names[0]), new SceneLoadOptions { Additive = true })];
        return [.. parents.Select(scene => scene.Services)];
    }

    /// <summary>
    /// Unloads all scenes except the parents and those that <paramref name="keeps"/> selects. The newest come first, because they may use
    /// services of older ones until they end.
    /// </summary>
    private void UnloadOthers(Func<Scene, bool>? keeps, IReadOnlyList<Container> parents)
    {
        Container[] kept = [.. parents, .. loaded.Where(scene => keeps?.Invoke(scene) == true).Select(scene => scene.Services)];
        Scene[] unloading = [.. Enumerable.Reverse(loaded).Where(old => !kept.Any(one => one.IsSameOrDescendantOf(old.Services)))];
        // Otherwise Unload would activate another scene, which may be about to be unloaded too.
        if (unloading.Contains(active)) active = null;
        foreach (var old in unloading) Unload(old);
    }

    private sealed class Progress : IProgress<float>
    {
        public void Report(float value)
        {
        }
    }
}
