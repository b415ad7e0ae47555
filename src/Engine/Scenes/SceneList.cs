namespace Pawnhollow.Engine;

/// <summary>The scenes of a game: loaded one after the other or side by side, and one home for what survives them all.</summary>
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

    /// <summary>For objects that survive every change of scene. It counts as no ordinary scene.</summary>
    public Scene PersistentScene { get; }

    /// <summary>Those that are loaded, in that order.</summary>
    public IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>
    /// The one in which the child is. Set by every load that replaces the others; otherwise set it yourself. When it goes, the child is
    /// where it was before.
    /// </summary>
    public Scene? Active
    {
        get => active.IfAlive();
        set => active = value;
    }

    /// <summary>After everybody in the scene has been created and switched on.</summary>
    public event Action<Scene>? SceneLoaded;

    public event Action<Scene>? SceneUnloaded;

    public Scene? Find(string name) => loaded.Find(scene => scene.Name == name);

    /// <summary>All components of this class or contract in all scenes.</summary>
    public IEnumerable<T> All<T>(bool includeInactive = false) where T : class =>
        loaded.ToArray().Append(PersistentScene).SelectMany(scene => scene.All<T>(includeInactive));

    /// <summary>
    /// Loads the scene that content knows under this name. The work belongs to the game, so it goes on when the one who
    /// asked for it disappears with the old scene.
    /// </summary>
    public Routine<Scene> Load(string name, SceneLoadOptions? how = null) => Load(name, Template(name), how);

    public Routine<Scene> Load(string name, SceneTemplate template, SceneLoadOptions? how = null) => routineScope.Run(async () =>
    {
        how ??= new SceneLoadOptions();
        // The load begins one frame later, so that the call in which it was asked for can end in peace.
        await Frame();
        await template.Prepare(game, how.Progress ?? new Progress());
        if (how.CanActivate is { } mayBegin && !mayBegin()) await Until(mayBegin);
        // Who comes with this one is prepared too, now that it is known whose scenes these are.
        for (var above = MissingParent(name); above is not null; above = MissingParent(above))
            await Template(above).Prepare(game, new Progress());
        // Under a scene that has gone meanwhile, this one would know a child who no longer plays.
        if (how.Parents.Any(parent => parent.IsDisposed)) throw new ObjectDestroyedException($"What {name} should hang under");
        var parents = how.Parents.Count > 0 ? how.Parents : BringParents(name);
        if (!how.Additive) UnloadOthers(how.KeepLoaded, parents);
        game.Display.RefreshCover();
        var scene = Bring(name, template, parents, how);
        how.Progress?.Report(1);
        return scene;
    });

    /// <summary>Takes a scene away with all that lives in it, at once. Those that hang under it go first.</summary>
    public void Unload(Scene scene)
    {
        foreach (var below in Enumerable.Reverse(loaded).ToArray())
        {
            if (below != scene && below.Services.HangsUnder(scene.Services)) Unload(below);
        }
        var place = loaded.IndexOf(scene);
        if (place < 0) return;
        loaded.RemoveAt(place);
        scene.End();
        if (active == scene) active = loaded.Take(place).LastOrDefault(IsPlace) ?? loaded.Find(IsPlace);
        SceneUnloaded.Raise(scene);

        static bool IsPlace(Scene one) => !one.IsContext;
    }

    /// <summary>Takes all scenes away but those that are kept, and those under which one of them or the next one hangs.</summary>
    public void UnloadOthers(string next, Func<Scene, bool> keeps) => UnloadOthers(keeps, BringParents(next));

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
        $"There is no scene \"{name}\". Known: {string.Join(", ", game.Content.Names<SceneTemplate>())}.", nameof(name));

    private Scene Bring(string name, SceneTemplate template, IReadOnlyList<Container> parents, SceneLoadOptions how)
    {
        var scene = new Scene(game, name, new Container(parents), template.IsContext);
        try
        {
            how.Install?.Invoke(scene.Services);
            template.Install(scene.Services);
            how.InstallLate?.Invoke(scene.Services);
            game.Display.RefreshCover();
            loaded.Add(scene);
            if (!scene.IsContext && (!how.Additive || Active is null)) Active = scene;
            scene.Begin(template.Build);
        }
        catch
        {
            // The child could not play in half a scene.
            if (loaded.Contains(scene)) Unload(scene);
            else scene.End();
            throw;
        }
        SceneLoaded.Raise(scene);
        scene.Services.Start();
        return scene;
    }

    /// <summary>The scene that has to come first, since none is there under which this one can hang.</summary>
    private string? MissingParent(string name)
    {
        var names = game.Services.Find<ISceneParents>()?.ParentsOf(name) ?? [];
        return loaded.Exists(scene => names.Contains(scene.Name)) ? null : names.FirstOrDefault();
    }

    /// <summary>The containers above a scene. When none of the scenes is there under which it can hang, the first one comes now.</summary>
    private IReadOnlyList<Container> BringParents(string name)
    {
        var names = game.Services.Find<ISceneParents>()?.ParentsOf(name) ?? [];
        if (names.Count == 0) return [game.Services];
        var parents = loaded.Where(scene => names.Contains(scene.Name)).ToArray();
        if (parents.Length == 0) parents = [Bring(names[0], Template(names[0]), BringParents(names[0]), new SceneLoadOptions { Additive = true })];
        return [.. parents.Select(scene => scene.Services)];
    }

    /// <summary>The newest goes first, since it may need the services of older ones to its end.</summary>
    private void UnloadOthers(Func<Scene, bool>? keeps, IReadOnlyList<Container> parents)
    {
        Container[] kept = [.. parents, .. loaded.Where(scene => keeps?.Invoke(scene) == true).Select(scene => scene.Services)];
        Scene[] going = [.. Enumerable.Reverse(loaded).Where(old => !kept.Any(one => one.HangsUnder(old.Services)))];
        // The game does not go back to a scene that goes, too.
        if (going.Contains(active)) active = null;
        foreach (var old in going) Unload(old);
    }

    private sealed class Progress : IProgress<float>
    {
        public void Report(float value)
        {
        }
    }
}
