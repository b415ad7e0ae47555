using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// An object of a scene: a place in the tree, a place in the world, and components that give it behaviour. Trees are
/// built freely and come to life when they are added to a scene or to an object that lives in one.
/// </summary>
/// <example><code>
/// new GameObject("Spikes", new Sprite("beach/spikes"), new Spikes { AreOutAtStart = false })
/// {
///     new GameObject("Shadow", new Sprite("beach/shadow")) { Z = 1 },
/// };
/// </code></example>
public sealed class GameObject : IDestroyable, System.Collections.IEnumerable
{
    private readonly List<GameObject> children = [];
    private readonly List<Component> components = [];
    private Scene? scene;
    private bool isAwake;
    private bool isPrepared;
    private bool isGone;
    private bool isMoved = true;
    private Matrix3x2 world;

    public GameObject(string name, params IEnumerable<Component> components)
    {
        Name = name;
        foreach (var component in components) Add(component);
    }

    public string Name { get; set; }

    /// <summary>The template that made it and its settings, so that the same thing can be made again.</summary>
    public Func<GameObject>? Template { get; set; }

    public GameObject? Parent { get; private set; }

    public IReadOnlyList<GameObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    public Scene Scene => scene ?? throw (isGone ? new ObjectDestroyedException(Name) : new InvalidOperationException($"{Name} is in no scene yet."));

    public Game Game => Scene.Game;

    public bool IsInScene => scene is not null;

    public bool IsAlive => !isGone;

    /// <summary>Its own switch. Off, it sleeps with everything below it: unseen, without steps, its routines ended.</summary>
    public bool Active
    {
        get;
        set
        {
            if (field == value) return;
            Check();
            field = value;
            UpdateIsAwake();
        }
    } = true;

    /// <summary>Whether it and everything above it is active.</summary>
    public bool IsActiveInTree => isAwake;

    /// <summary>
    /// Whether it lives on while the game rests, with all that hangs below it: what they wait for, their animators and their particles.
    /// </summary>
    public bool IgnoresPause
    {
        get => field || Parent is { IgnoresPause: true };
        set;
    }

    /// <summary>Seconds since the start of the game, in the time in which it lives.</summary>
    public double Time => IgnoresPause ? Game.Clock.RealTime : Game.Clock.Time;

    /// <summary>Seconds since the frame before, in the same time.</summary>
    public float DeltaTime => IgnoresPause ? Game.Clock.RealDelta : Game.Clock.Delta;

    /// <summary>Where it stands in its parent.</summary>
    public Vector2 Position
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Moved();
        }
    }

    /// <summary>Its height above the ground, which changes what is in front, not where it stands.</summary>
    public float Elevation { get; set; }

    /// <summary>In degrees, against the clock.</summary>
    public float Rotation
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Moved();
        }
    }

    /// <summary>A negative size mirrors.</summary>
    public Vector2 Scale
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Moved();
        }
    } = Vector2.One;

    /// <summary>Where it stands in the world.</summary>
    public Vector2 WorldPosition
    {
        get => WorldMatrix.Translation;
        set => Position = Parent is null ? value : Parent.ToLocal(value);
    }

    /// <summary>Its part of the interface, if it has one: what a screen asks for most.</summary>
    internal Element? Element { get; private set; }

    /// <summary>From its own space to that of its parent.</summary>
    internal Matrix3x2 LocalMatrix =>
        Matrix3x2.CreateScale(Scale) * Matrix3x2.CreateRotation(Rotation * MathF.PI / 180) * Matrix3x2.CreateTranslation(Position);

    /// <summary>From its own space to that of the world.</summary>
    public Matrix3x2 WorldMatrix
    {
        get
        {
            if (!isMoved) return world;
            isMoved = false;
            return world = Parent is null ? LocalMatrix : LocalMatrix * Parent.WorldMatrix;
        }
    }

    /// <summary>Its place among its brothers and sisters; later ones are drawn in front where nothing else decides.</summary>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            var siblings = Siblings ?? throw new InvalidOperationException($"{Name} has no siblings yet.");
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
        }
    }

    /// <summary>Names it in messages: scene/root/.../object.</summary>
    public string Path => Parent is null ? scene is null ? Name : $"{scene.Name}/{Name}" : $"{Parent.Path}/{Name}";

    private List<GameObject>? Siblings => Parent?.children ?? scene?.RootList;

    public Vector2 ToWorld(Vector2 point) => Vector2.Transform(point, WorldMatrix);

    public Vector2 ToLocal(Vector2 worldPoint) =>
        Matrix3x2.Invert(WorldMatrix, out var back) ? Vector2.Transform(worldPoint, back) : Vector2.Zero;

    /// <summary>Adds an object below this one. When this one lives, the new one comes to life inside the call.</summary>
    public void Add(GameObject child) => child.MoveTo(this, keepWorldPlace: false);

    public void Add(Component component)
    {
        Check();
        component.Join(this);
        components.Add(component);
        Element ??= component as Element;
        if (!isPrepared) return;
        component.Prepare(Scene.Services);
        if (!isAwake) return;
        component.Create();
        component.UpdateIsOn();
    }

    /// <summary>Adds a component and returns it.</summary>
    public T AddComponent<T>(T component) where T : Component
    {
        Add(component);
        return component;
    }

    /// <summary>
    /// Hangs it under another object, or at the top of its scene. It keeps its place in the world, or else the one in its parent.
    /// </summary>
    public void MoveTo(GameObject? parent, bool keepWorldPlace = true)
    {
        Check();
        parent?.Check();
        if (parent is null && scene is null) throw new InvalidOperationException($"{Name} is in no scene: add it to one.");
        if (parent == Parent && (parent is not null || scene is not null)) return;
        for (var above = parent; above is not null; above = above.Parent)
        {
            if (above == this) throw new InvalidOperationException($"{Path} can't be put below itself.");
        }
        var place = keepWorldPlace ? WorldMatrix : default;
        Siblings?.Remove(this);
        Parent = parent;
        if (parent is not null) parent.children.Add(this);
        else scene!.RootList.Add(this);
        Moved();
        if (keepWorldPlace) TakeWorldPlace(place);
        if (parent?.scene is { } home && home != scene) Enter(home);
        else UpdateIsAwake();
    }

    /// <summary>Gone from this moment on; the last calls come at the end of the frame.</summary>
    public void Destroy()
    {
        if (isGone) return;
        MarkGone();
        // Its parent forgets it at once; it still knows its parent, for its last calls.
        Siblings?.Remove(this);
        scene?.Game.FrameScheduler.DestroyLater(this);
    }

    /// <summary>Gone with everything below it, before the call returns.</summary>
    public void DestroyNow()
    {
        if (!isGone) MarkGone();
        End();
    }

    /// <summary>The first component of this class or contract on this object.</summary>
    public T? Find<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T found) return found;
        }
        return null;
    }

    /// <summary>Like <see cref="Find{T}"/>, for one that has to be there.</summary>
    public T Get<T>() where T : class => Find<T>()
        ?? throw new MissingReferenceException(
            $"{Path} has no {typeof(T).Name}. It has: {string.Join(", ", components.Select(component => component.GetType().Name))}.");

    /// <summary>All of this class or contract on this object, in their order.</summary>
    public IEnumerable<T> All<T>() where T : class => components.OfType<T>();

    /// <summary>The first on this object or below it, depth first. Some ask for it in each frame, so it leaves nothing behind.</summary>
    public T? FindBelow<T>(bool includeInactive = false) where T : class
    {
        if (isGone || !includeInactive && !Active) return null;
        if (Find<T>() is { } found) return found;
        foreach (var child in children)
        {
            if (child.FindBelow<T>(includeInactive) is { } below) return below;
        }
        return null;
    }

    /// <summary>All on this object and below it, depth first.</summary>
    public IEnumerable<T> AllBelow<T>(bool includeInactive = false) where T : class
    {
        if (isGone || !includeInactive && !Active) yield break;
        foreach (var component in components.ToArray())
        {
            if (component is T found) yield return found;
        }
        foreach (var child in children.ToArray())
        {
            foreach (var found in child.AllBelow<T>(includeInactive)) yield return found;
        }
    }

    /// <summary>The nearest on this object or above it.</summary>
    public T? FindAbove<T>() where T : class => (T?)FindAbove(typeof(T));

    /// <summary>The direct child of that name; "A/B" is the child B of the child A.</summary>
    public GameObject? Child(string path)
    {
        var gameObject = this;
        foreach (var name in path.Split('/'))
        {
            gameObject = gameObject.children.Find(child => child.Name == name && child.IsAlive);
            if (gameObject is null) return null;
        }
        return gameObject;
    }

    /// <summary>The nearest object of that name below this one: level by level.</summary>
    public GameObject? Descendant(string name)
    {
        var queue = new Queue<GameObject>(children);
        while (queue.TryDequeue(out var gameObject))
        {
            if (!gameObject.IsAlive) continue;
            if (gameObject.Name == name) return gameObject;
            foreach (var child in gameObject.children) queue.Enqueue(child);
        }
        return null;
    }

    public override string ToString() => Path;

    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => children.GetEnumerator();

    internal object? Find(Type type) => components.Find(type.IsInstanceOfType);

    internal object? FindBelow(Type type, bool includeInactive)
    {
        if (isGone || !includeInactive && !Active) return null;
        if (Find(type) is { } found) return found;
        foreach (var child in children)
        {
            if (child.FindBelow(type, includeInactive) is { } below) return below;
        }
        return null;
    }

    internal object? FindAbove(Type type)
    {
        for (var gameObject = this; gameObject is not null; gameObject = gameObject.Parent)
        {
            if (gameObject.Find(type) is { } found) return found;
        }
        return null;
    }

    internal void Remove(Component component)
    {
        component.End();
        components.Remove(component);
        if (component == Element) Element = Find<Element>();
    }

    /// <summary>Comes to life in a scene: all references first, then the created calls, then the enabled ones.</summary>
    internal void Enter(Scene home)
    {
        SetScene(home);
        Prepare();
        UpdateIsAwake();
    }

    internal void EnterAtTop(Scene home)
    {
        Check();
        if (scene == home && Parent is null) return;
        Siblings?.Remove(this);
        Parent = null;
        home.RootList.Add(this);
        Moved();
        Enter(home);
    }

    internal void Prepare()
    {
        if (!isPrepared)
        {
            isPrepared = true;
            foreach (var component in components.ToArray()) component.Prepare(Scene.Services);
        }
        foreach (var child in children.ToArray()) child.Prepare();
    }

    /// <summary>Follows the switches of itself and of those above, as far as its scene has come.</summary>
    internal void UpdateIsAwake()
    {
        if (scene is null || scene.IsBeingBuilt) return;
        if (WakeOrSleep()) CreateOrEndRoutines();
        if (!scene.IsBeingCreated) UpdateIsOn();
    }

    /// <summary>
    /// All learn first whether they are awake: who is can be found and called, and can start work, before it is created.
    /// True when that has changed.
    /// </summary>
    internal bool WakeOrSleep()
    {
        var awake = !isGone && Active && (Parent?.isAwake ?? true);
        if (awake == isAwake) return false;
        isAwake = awake;
        foreach (var child in children) child.WakeOrSleep();
        return true;
    }

    internal void CreateOrEndRoutines()
    {
        // A component may put the object to sleep in its own created call; the rest of that object is still created.
        var awake = isAwake;
        foreach (var component in components.ToArray())
        {
            if (awake)
            {
                component.Create();
                continue;
            }
            component.UpdateIsOn();
            component.Sleep();
        }
        foreach (var child in children.ToArray()) child.CreateOrEndRoutines();
    }

    internal void UpdateIsOn()
    {
        foreach (var component in components.ToArray()) component.UpdateIsOn();
        foreach (var child in children.ToArray()) child.UpdateIsOn();
    }

    internal void End()
    {
        foreach (var child in children.ToArray()) child.End();
        foreach (var component in components.ToArray()) component.End();
        isAwake = false;
        Siblings?.Remove(this);
    }

    private void SetScene(Scene home)
    {
        scene = home;
        foreach (var child in children) child.SetScene(home);
    }

    private void TakeWorldPlace(Matrix3x2 place)
    {
        var local = Parent is not null && Matrix3x2.Invert(Parent.WorldMatrix, out var back) ? place * back : place;
        var turn = MathF.Atan2(local.M12, local.M11);
        var size = new Vector2(new Vector2(local.M11, local.M12).Length(), new Vector2(local.M21, local.M22).Length());
        if (local.GetDeterminant() < 0)
        {
            // A mirrored thing was mirrored sideways, as pieces are.
            size.X = -size.X;
            turn = MathF.Atan2(-local.M12, -local.M11);
        }
        Position = local.Translation;
        Rotation = turn * 180 / MathF.PI;
        Scale = size;
    }

    private void Moved()
    {
        Check();
        if (isMoved) return;
        isMoved = true;
        foreach (var child in children) child.MovedAbove();
    }

    private void MovedAbove()
    {
        if (isMoved) return;
        isMoved = true;
        foreach (var child in children) child.MovedAbove();
    }

    private void MarkGone()
    {
        isGone = true;
        isAwake = false;
        foreach (var component in components.ToArray()) component.Sleep();
        foreach (var child in children.ToArray()) child.MarkGone();
    }

    private void Check()
    {
        if (isGone) throw new ObjectDestroyedException(Name);
    }
}
