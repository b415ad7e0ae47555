using System.Numerics;

namespace Pawnhollow;

/// <summary>Identifies the scene as a part of a world, and counts visits, completions and play time.</summary>
/// <param name="world">The world to which the scene belongs.</param>
/// <param name="chunk">Index of the part.</param>
[Stored("WorldContext")]
public sealed class WorldContext(World world, int chunk) : Component, IWorldPart
{
    [Inject(Optional = true)] private readonly WorldSystem? worlds = null;
    [Inject(Optional = true)] private readonly SmartTimerManager? timers = null;
    [Inject(Optional = true)] private readonly ChessAnalyticsManager? analytics = null;

    public World World => world;

    public int Chunk => chunk;

    /// <summary>Key in the save under which this board stores how often and how long it was played.</summary>
    public string SaveGuid => $"{world}/{chunk}";

    /// <summary>Start position if the saved one is missing or invalid. That of <see cref="World.Chunk"/> takes precedence over a value set here.</summary>
    public Vector2 StartPosition
    {
        get => world.Chunks[chunk].StartPosition ?? field;
        set;
    }

    [Stored("openCount")] public int OpenCount { get; private set; }

    [Stored("finishedCount")] public int FinishedCount { get; private set; }

    /// <summary>Total play time in seconds.</summary>
    [Stored("elapsedTime")] public float ElapsedTime { get; private set; }

    /// <summary>Measures the play time while the player is here.</summary>
    public SmartTimer? Timer { get; private set; }

    /// <summary>Binds a context in the services of a scene. The caller must also add it to the scene, on an object of its own.</summary>
    public static WorldContext Install(Container services, World world, int chunk)
    {
        var context = new WorldContext(world, chunk);
        services.Bind(context).As<IWorldPart>();
        return context;
    }

    /// <summary>Binds the context of a scene that is listed in <see cref="WorldSettings"/>. Returns null for other scenes.</summary>
    public static WorldContext? Install(Container services) =>
        services.Get<WorldSettings>().Find(services.Get<Scene>().Name) is var (world, chunk) ? Install(services, world, chunk) : null;

    public void FinishWorld() => FinishedCount++;

    public void Finish()
    {
        FinishWorld();
        analytics?.NotifyWorldEnd(this);
    }

    protected override void OnEnabled() => worlds?.Register(this);

    /// <summary>Runs after the saved counts have been loaded.</summary>
    protected override void OnStarted()
    {
        Timer = new SmartTimer(Game.Clock, $"{world}_{chunk}", ElapsedTime);
        timers?.Register(Timer);
        Timer.Start();
        OpenCount++;
        analytics?.NotifyWorldStart(world.Name, chunk);
    }

    protected override void Update()
    {
        if (Timer is { IsStarted: true }) ElapsedTime = (float)Timer.ElapsedTime;
    }

    protected override void OnDisabled()
    {
        worlds?.Unregister(this);
        if (Timer is null) return;
        if (Timer.IsStarted) ElapsedTime = (float)Timer.ElapsedTime;
        Timer.Stop();
        timers?.Unregister(Timer);
    }
}
