namespace Pawnhollow.Engine;

/// <summary>
/// Base class for the behaviour of an object. Callbacks in their order: <see cref="OnCreated"/>, <see cref="OnEnabled"/>,
/// <see cref="OnStarted"/> (once, before the first frame), <see cref="Update"/> in every frame, <see cref="OnDisabled"/>,
/// <see cref="OnDestroyed"/>.
/// </summary>
public abstract class Component : IDestroyable
{
    private GameObject? gameObject;
    private RoutineScope? routineScope;
    private string? lastFailure;
    private bool isOn;

    public GameObject GameObject => gameObject ?? throw new InvalidOperationException($"This {GetType().Name} is not attached to an object.");

    public Game Game => GameObject.Game;

    public bool IsAlive => gameObject is { IsAlive: true } && !IsRemoved;

    /// <summary>
    /// Whether the component gets frame updates. Disabling it stops these and calls <see cref="OnDisabled"/>, but its routines continue.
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

    /// <summary>Whether the component is enabled and its object is active.</summary>
    public bool IsActive => Enabled && gameObject is { IsActiveInTree: true };

    internal ComponentMetadata Kind { get; private set; } = null!;
    internal bool WasCreated { get; private set; }
    internal bool WasStarted { get; private set; }
    internal bool IsRemoved { get; private set; }
    /// <summary>Whether the component gets callbacks: it is active, was created and has not failed.</summary>
    internal bool IsOn => isOn;
    internal bool IsObjectActive => gameObject is { IsActiveInTree: true };
    internal bool HasFailed { get; private set; }

    /// <summary>
    /// Starts a routine that belongs to this component. It runs at once up to its first wait, and is stopped when the object is deactivated
    /// or destroyed.
    /// </summary>
    public Routine Run(Func<Task> work) => GetRoutineScope().Run(work);

    /// <inheritdoc cref="Run(Func{Task})"/>
    public Routine<T> Run<T>(Func<Task<T>> work) => GetRoutineScope().Run(work);

    /// <summary>Stops all routines of this component, even if one of them makes the call. New routines can be started afterwards.</summary>
    public void StopRoutines() => routineScope?.Stop();

    /// <summary>Removes the component from its object and destroys it.</summary>
    public void Remove()
    {
        if (IsRemoved) return;
        GameObject.Remove(this);
    }

    /// <summary>
    /// Called once, when the object becomes active for the first time. References are set, but other components may not be created yet.
    /// </summary>
    protected virtual void OnCreated()
    {
    }

    /// <summary>Called each time the component becomes active, by itself or with its object. Subscribe to events here.</summary>
    protected virtual void OnEnabled()
    {
    }

    /// <summary>
    /// Called once, before the component is first visible. All components of the scene are created by then, and the code that created this
    /// one has set its properties.
    /// </summary>
    protected virtual void OnStarted()
    {
    }

    /// <summary>Called in every frame. Use a routine for anything that lasts only for a while.</summary>
    protected virtual void Update()
    {
    }

    /// <summary>Called in every frame after all updates and waits. Advance animations here.</summary>
    protected virtual void UpdateAnimation()
    {
    }

    /// <summary>Called in every frame after all updates, waits and animations.</summary>
    protected virtual void LateUpdate()
    {
    }

    /// <summary>Counterpart of <see cref="OnEnabled"/>. Also called before the component is destroyed.</summary>
    protected virtual void OnDisabled()
    {
    }

    /// <summary>
    /// Called once when the component is destroyed for any reason, if it was ever created. Its services are still available.
    /// </summary>
    protected virtual void OnDestroyed()
    {
    }

    public override string ToString() => gameObject is null ? GetType().Name : $"{gameObject.Path}:{GetType().Name}";

    internal void Join(GameObject owner)
    {
        if (gameObject is not null) throw new InvalidOperationException($"{this} is already attached to an object.");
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

    /// <summary>
    /// Adds the component to the frame updates or removes it if its active state has changed, and calls OnEnabled or OnDisabled.
    /// </summary>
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
        // A component that can't start is disabled. The others continue.
        HasFailed = true;
        UpdateIsOn();
    }

    internal void CallUpdate() => Update();

    internal void CallUpdateAnimation() => UpdateAnimation();

    internal void CallLateUpdate() => LateUpdate();

    internal void Deactivate() => routineScope?.Stop();

    /// <summary>Destroys the component: disables it, stops its routines and calls OnDestroyed.</summary>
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

    /// <summary>Logs an exception, but not twice in a row: an update that fails in every frame must not fill the log.</summary>
    internal void Log(Exception exception, string call)
    {
        var line = $"{call} {exception.Message}";
        if (line == lastFailure) return;
        lastFailure = line;
        Game.Log.Error(exception, $"{this}.{call} failed");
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
        Game.Log.Error(exception, $"{this} stays disabled, because its references could not be set");
    }

    private RoutineScope GetRoutineScope()
    {
        if (!IsAlive) throw new ObjectDestroyedException(ToString());
        if (!GameObject.IsActiveInTree) throw new InvalidOperationException($"{this} is inactive. Activate its object first.");
        return routineScope ??= new RoutineScope(Game.WaitScheduler, ToString, () => GameObject.IgnoresPause);
    }
}
