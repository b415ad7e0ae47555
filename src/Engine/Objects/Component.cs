namespace Pawnhollow.Engine;

/// <summary>
/// A behaviour of an object. In the order in which they come: <see cref="OnCreated"/>, <see cref="OnEnabled"/>,
/// <see cref="OnStarted"/> (once, before its first frame), <see cref="Update"/> in every frame, <see cref="OnDisabled"/>,
/// <see cref="OnDestroyed"/>.
/// </summary>
public abstract class Component : IDestroyable
{
    private GameObject? gameObject;
    private RoutineScope? routineScope;
    private string? lastFailure;
    private bool isOn;

    /// <summary>The object that it belongs to.</summary>
    public GameObject GameObject => gameObject ?? throw new InvalidOperationException($"This {GetType().Name} belongs to no object yet.");

    public Game Game => GameObject.Game;

    public bool IsAlive => gameObject is { IsAlive: true } && !IsRemoved;

    /// <summary>
    /// Whether it takes part in the frames. Switching it off stops its steps only: its routines, its handlers and its
    /// methods go on.
    /// </summary>
    public bool Enabled
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            UpdateIsOn();
        }
    } = true;

    /// <summary>Whether it and its object are both awake.</summary>
    public bool IsActive => Enabled && gameObject is { IsActiveInTree: true };

    internal ComponentMetadata Kind { get; private set; } = null!;
    internal bool WasCreated { get; private set; }
    internal bool WasStarted { get; private set; }
    internal bool IsRemoved { get; private set; }
    internal bool IsOn => isOn;
    internal bool IsAwake => gameObject is { IsActiveInTree: true };
    internal bool HasFailed { get; private set; }

    /// <summary>
    /// Starts work that belongs to this component: it runs at once up to its first wait and ends when the object sleeps or dies.
    /// </summary>
    public Routine Run(Func<Task> work) => Own().Run(work);

    /// <inheritdoc cref="Run(Func{Task})"/>
    public Routine<T> Run<T>(Func<Task<T>> work) => Own().Run(work);

    /// <summary>Stops all work of this component, also from inside one of its routines. What starts afterwards lives.</summary>
    public void StopRoutines() => routineScope?.Stop();

    /// <summary>Takes the component off its object.</summary>
    public void Remove()
    {
        if (IsRemoved) return;
        GameObject.Remove(this);
    }

    /// <summary>Once, when the object wakes for the first time. Its references are there, its neighbours may not be created yet.</summary>
    protected virtual void OnCreated()
    {
    }

    /// <summary>Each time that it begins to take part in the frames, by itself or with its object: the place to listen to others.</summary>
    protected virtual void OnEnabled()
    {
    }

    /// <summary>
    /// Once, before it is first seen: all in the scene have been created, and the code that made it has set its members.
    /// </summary>
    protected virtual void OnStarted()
    {
    }

    /// <summary>In every frame. What only lasts a while is a routine.</summary>
    protected virtual void Update()
    {
    }

    /// <summary>Fifty times a second of game time, however long the frames are.</summary>
    protected virtual void FixedUpdate()
    {
    }

    /// <summary>In every frame, after all steps and waits: who shows a movement takes it on here.</summary>
    protected virtual void UpdateAnimation()
    {
    }

    /// <summary>In every frame, after all steps, waits and animations.</summary>
    protected virtual void LateUpdate()
    {
    }

    /// <summary>The other side of <see cref="OnEnabled"/>, also before it is destroyed.</summary>
    protected virtual void OnDisabled()
    {
    }

    /// <summary>Once, whatever the cause, if it was ever created. Its services can still be used here.</summary>
    protected virtual void OnDestroyed()
    {
    }

    public override string ToString() => gameObject is null ? GetType().Name : $"{gameObject.Path}:{GetType().Name}";

    internal void Join(GameObject owner)
    {
        if (gameObject is not null) throw new InvalidOperationException($"{this} belongs to an object already.");
        gameObject = owner;
        Kind = ComponentMetadata.Of(GetType());
    }

    internal virtual void Prepare(Container services)
    {
        try
        {
            services.Inject(this);
            Kind.FillReferences(this);
        }
        catch (Exception exception)
        {
            Fail(exception);
        }
    }

    internal void Create()
    {
        if (WasCreated || IsRemoved) return;
        WasCreated = true;
        if (HasFailed) return;
        HasFailed = !Try(OnCreated);
    }

    /// <summary>Tells it when it has been switched on or off, by itself or with its object.</summary>
    internal void UpdateIsOn()
    {
        var on = WasCreated && !HasFailed && !IsRemoved && Enabled && GameObject.IsActiveInTree && !GameObject.Scene.IsBeingCreated;
        if (on == isOn) return;
        isOn = on;
        if (on)
        {
            Game.FrameScheduler.Add(this);
            Try(OnEnabled);
        }
        else
        {
            Game.FrameScheduler.Remove(this);
            Try(OnDisabled);
        }
    }

    internal void Start()
    {
        if (WasStarted || !isOn) return;
        WasStarted = true;
        if (Try(OnStarted)) return;
        // It could not begin, so it stays silent; the others go on.
        HasFailed = true;
        UpdateIsOn();
    }

    internal void CallStep() => Update();

    internal void CallAnimate() => UpdateAnimation();

    internal void CallLateStep() => LateUpdate();

    internal void CallFixedStep() => FixedUpdate();

    internal void Sleep() => routineScope?.Stop();

    /// <summary>The last things: switched off, routines ended, destroyed.</summary>
    internal void End()
    {
        if (IsRemoved) return;
        IsRemoved = true;
        if (isOn)
        {
            isOn = false;
            Game.FrameScheduler.Remove(this);
            Try(OnDisabled);
        }
        routineScope?.Dispose();
        if (WasCreated) Try(OnDestroyed);
    }

    /// <summary>A step that fails in every frame is one line in the log, not sixty a second.</summary>
    internal void Log(Exception exception, string call)
    {
        var line = $"{call} {exception.Message}";
        if (line == lastFailure) return;
        lastFailure = line;
        Game.Log.Error(exception, $"{this}.{call}");
    }

    private bool Try(Action call)
    {
        try
        {
            call();
            Game.Display.RefreshCover();
            return true;
        }
        catch (Exception exception)
        {
            Log(exception, call.Method.Name);
            return false;
        }
    }

    private void Fail(Exception exception)
    {
        HasFailed = true;
        Game.Log.Error(exception, ToString());
    }

    private RoutineScope Own()
    {
        if (!IsAlive) throw new ObjectDestroyedException(ToString());
        if (!GameObject.IsActiveInTree) throw new InvalidOperationException($"{this} sleeps: wake its object before it starts any work.");
        return routineScope ??= new RoutineScope(Game.WaitScheduler, ToString, () => GameObject.IgnoresPause);
    }
}
