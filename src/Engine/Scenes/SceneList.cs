namespace Pawnhollow.Engine;

/// <summary>The scenes of a game: loaded one after the other or side by side, and one home for what survives them all.</summary>
public sealed class SceneList
{
    private readonly Game game;
    private readonly List<Scene> loaded = [];
    private readonly Handlers<Scene> sceneLoaded = new();
    private readonly Handlers<Scene> sceneUnloaded = new();
    private readonly Routines routines;
    private Scene? active;

    internal SceneList(Game game)
    {
        this.game = game;
        routines = new Routines(game.Waits, () => "Scenes");
        Home = new Scene(game, "Home", new Container(game.Services));
    }

    /// <summary>For objects that survive every change of scene. It counts as no ordinary scene.</summary>
    public Scene Home { get; }

    /// <summary>Those that are loaded, in that order.</summary>
    public IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>The one in which the child is. Set by every load that replaces the others; otherwise set it yourself.</summary>
    public Scene? Active
    {
        get => active.Alive();
        set => active = value;
    }

    /// <summary>After everybody in the scene has been created and switched on.</summary>
    public event Action<Scene> SceneLoaded
    {
        add => sceneLoaded.Add(value);
        remove => sceneLoaded.Remove(value);
    }

    public event Action<Scene> SceneUnloaded
    {
        add => sceneUnloaded.Add(value);
        remove => sceneUnloaded.Remove(value);
    }

    public Scene? Find(string name) => loaded.Find(scene => scene.Name == name);

    /// <summary>All components of this class or contract in all scenes.</summary>
    public IEnumerable<T> All<T>(bool asleepToo = false) where T : class =>
        loaded.ToArray().Append(Home).SelectMany(scene => scene.All<T>(asleepToo));

    /// <summary>
    /// Loads the scene that content knows under this name. The work belongs to the game, so it goes on when the one who
    /// asked for it disappears with the old scene.
    /// </summary>
    public Routine<Scene> Load(string name, SceneLoad? how = null)
    {
        var template = game.Content.Find<SceneTemplate>(name) ?? throw new ArgumentException(
            $"There is no scene \"{name}\". Known: {string.Join(", ", game.Content.Names<SceneTemplate>())}.", nameof(name));
        return Load(name, template, how);
    }

    public Routine<Scene> Load(string name, SceneTemplate template, SceneLoad? how = null) => routines.Run(async () =>
    {
        how ??= new SceneLoad();
        // The load begins one frame later, so that the call in which it was asked for can end in peace.
        await Frame();
        await template.Prepare(game, how.Progress ?? new Progress());
        if (how.MayBegin is { } mayBegin && !mayBegin()) await Until(mayBegin);
        if (!how.Additive) MakeRoom(how.Keeps);
        game.Display.Breathe();
        var scene = new Scene(game, name, new Container(how.Parents.Count > 0 ? how.Parents : [game.Services]));
        try
        {
            how.Install?.Invoke(scene.Services);
            template.Install(scene.Services);
            how.InstallLate?.Invoke(scene.Services);
            game.Display.Breathe();
            loaded.Add(scene);
            if (!how.Additive || Active is null) Active = scene;
            scene.Begin(template.Build);
        }
        catch
        {
            // Nobody could play in half a scene.
            if (loaded.Contains(scene)) Unload(scene);
            else scene.End();
            throw;
        }
        sceneLoaded.Raise(scene);
        scene.Services.Start();
        how.Progress?.Report(1);
        return scene;
    });

    /// <summary>Takes a scene away with all that lives in it, at once.</summary>
    public void Unload(Scene scene)
    {
        if (!loaded.Remove(scene)) return;
        scene.End();
        sceneUnloaded.Raise(scene);
    }

    internal void Step()
    {
        Home.Services.Step();
        for (var i = 0; i < loaded.Count; i++) loaded[i].Services.Step();
    }

    internal void End()
    {
        routines.Dispose();
        foreach (var scene in loaded.ToArray()) Unload(scene);
        Home.End();
    }

    /// <summary>The newest goes first, since it may need the services of older ones to its end.</summary>
    private void MakeRoom(Func<Scene, bool>? keeps)
    {
        foreach (var old in Enumerable.Reverse(loaded).ToArray())
        {
            if (keeps is null || !keeps(old)) Unload(old);
        }
        // Whoever had paused the game is gone with its scene, and the next one has to live.
        if (game.Clock.Scale == 0) game.Clock.Scale = 1;
    }

    private sealed class Progress : IProgress<float>
    {
        public void Report(float value)
        {
        }
    }
}
