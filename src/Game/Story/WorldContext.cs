using System.Numerics;

namespace Pawnhollow;

/// <summary>Says which part of which world a scene is, and counts how often and how long the child was there.</summary>
/// <param name="world">The world.</param>
/// <param name="chunk">The number of the part, from 0.</param>
[Stored("WorldContext")]
public sealed class WorldContext(World world, int chunk) : Component, IWorldPart
{
    [Inject(Optional = true)] private readonly WorldSystem? worlds = null;
    [Inject(Optional = true)] private readonly SmartTimerManager? timers = null;
    [Inject(Optional = true)] private readonly ILevelAnalytics? analytics = null;

    public World World => world;

    public int Chunk => chunk;

    /// <summary>Where a child starts whose own place was lost.</summary>
    public Vector2 StartPosition { get; set; } = world.Chunks[chunk].StartPosition;

    /// <summary>How often it was opened.</summary>
    [Stored("openCount")] public int OpenCount { get; private set; }

    /// <summary>How often the child came to its end.</summary>
    [Stored("finishedCount")] public int FinishedCount { get; private set; }

    /// <summary>In seconds.</summary>
    [Stored("elapsedTime")] public float ElapsedTime { get; private set; }

    /// <summary>Runs while the child plays here.</summary>
    public SmartTimer? Timer { get; private set; }

    /// <summary>Everybody in the scene can ask for it. Add it to the scene on an object of its own.</summary>
    public static WorldContext Install(Container services, World world, int chunk)
    {
        var context = new WorldContext(world, chunk);
        services.Bind(context).As<IWorldPart>();
        return context;
    }

    /// <summary>The same for a scene that stands in the worlds of the game. One that doesn't has no context.</summary>
    public static WorldContext? Install(Container services) =>
        services.Get<WorldSettings>().Find(services.Get<Scene>().Name) is var (world, chunk) ? Install(services, world, chunk) : null;

    public void FinishWorld() => FinishedCount++;

    public void Finish()
    {
        FinishWorld();
        analytics?.NotifyWorldEnd(this);
    }

    protected override void OnEnabled() => worlds?.Register(this);

    /// <summary>By now it knows what was counted before.</summary>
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
