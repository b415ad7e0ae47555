using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// An object in a scene: a node of the object tree with a position, and components that define its behaviour. Its components are created
/// when it is added to a scene, or to an object that is in one.
/// </summary>
/// <example><code>
/// new GameObject("Spikes", new Sprite("beach/spikes"), new Spikes { AreOutAtStart = false })
/// {
///     new GameObject("Shadow", new Sprite("beach/shadow")) { Elevation = 1 },
/// };
/// </code></example>
public sealed class GameObject : IDestroyable, System.Collections.IEnumerable
{
    private readonly List<GameObject> children = [];
    private readonly List<Component> components = [];
    private Scene? scene;
    private bool isActiveInTree;
    private bool isPrepared;
    private bool isDestroyed;
    private bool isWorldMatrixStale = true;
    private Matrix3x2 cachedWorldMatrix;

    public GameObject(string name, params IEnumerable<Component> components)
    {
        Name = name;
        foreach (var component in components) Add(component);
    }

    public string Name { get; set; }

    /// <summary>Creates another object with the same settings.</summary>
    public Func<GameObject>? Template { get; set; }

    public GameObject? Parent { get; private set; }

    public IReadOnlyList<GameObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    public Scene Scene => scene
        ?? throw (isDestroyed ? new ObjectDestroyedException(Name) : new InvalidOperationException($"{Name} is not in a scene yet."));

    public Game Game => Scene.Game;

    public bool IsInScene => scene is not null;

    public bool IsAlive => !isDestroyed;

    /// <summary>
    /// The object's own active state. While it is inactive, the object and its descendants are invisible, get no updates and run no
    /// routines.
    /// </summary>
    public bool Active
    {
        get;
        set
        {
            if (field == value) return;
            ThrowIfDestroyed();
            field = value;
            ApplyActiveState();
        }
    } = true;

    /// <summary>Whether this object and all its ancestors are active.</summary>
    public bool IsActiveInTree => isActiveInTree;

    /// <summary>Whether this object and its descendants continue while the game is paused: their waits, animators and particles.</summary>
    public bool IgnoresPause
    {
        get => field || Parent is { IgnoresPause: true };
        set;
    }

    /// <summary>Seconds since the start of the game. Includes pauses if <see cref="IgnoresPause"/> is true.</summary>
    public double Time => IgnoresPause ? Game.Clock.RealTime : Game.Clock.Time;

    /// <summary>Seconds since the previous frame, by the same clock as <see cref="Time"/>.</summary>
    public float DeltaTime => IgnoresPause ? Game.Clock.RealDelta : Game.Clock.Delta;

    /// <summary>Position relative to the parent.</summary>
    public Vector2 Position
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            OnTransformChanged();
        }
    }

    /// <summary>Height above the ground. Affects only the drawing order, not the position on the screen.</summary>
    public float Elevation { get; set; }

    /// <summary>In degrees, counterclockwise.</summary>
    public float Rotation
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            OnTransformChanged();
        }
    }

    /// <summary>Negative values mirror the object.</summary>
    public Vector2 Scale
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            OnTransformChanged();
        }
    } = Vector2.One;

    public Vector2 WorldPosition
    {
        get => WorldMatrix.Translation;
        set => Position = Parent is null ? value : Parent.ToLocal(value);
    }

    /// <summary>The object's first UI element, or null. Cached, because the UI needs it most often.</summary>
    internal Element? Element { get; private set; }

    /// <summary>Transforms from the object's local space to that of its parent.</summary>
    public Matrix3x2 LocalMatrix =>
        Matrix3x2.CreateScale(Scale) * Matrix3x2.CreateRotation(Rotation * MathF.PI / 180) * Matrix3x2.CreateTranslation(Position);

    /// <summary>Transforms from the object's local space to world space.</summary>
    public Matrix3x2 WorldMatrix
    {
        get
        {
            if (!isWorldMatrixStale) return cachedWorldMatrix;
            isWorldMatrixStale = false;
            return cachedWorldMatrix = Parent is null ? LocalMatrix : LocalMatrix * Parent.WorldMatrix;
        }
    }

    /// <summary>Index among the children of the parent. Later siblings are drawn in front if nothing else decides the order.</summary>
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

    /// <summary>Full path for messages: scene/root/.../object.</summary>
    public string Path => Parent is null ? scene is null ? Name : $"{scene.Name}/{Name}" : $"{Parent.Path}/{Name}";

    private List<GameObject>? Siblings => Parent?.children ?? scene?.RootList;

    public Vector2 ToWorld(Vector2 point) => Vector2.Transform(point, WorldMatrix);

    public Vector2 ToLocal(Vector2 worldPoint) =>
        Matrix3x2.Invert(WorldMatrix, out var back) ? Vector2.Transform(worldPoint, back) : Vector2.Zero;

    /// <summary>Adds a child. If this object is active in a scene, the child's components are created before the call returns.</summary>
    public void Add(GameObject child) => child.MoveTo(this, keepWorldPlace: false);

    public void Add(Component component)
    {
        ThrowIfDestroyed();
        component.Join(this);
        components.Add(component);
        Element ??= component as Element;
        if (!isPrepared) return;
        component.Prepare(Scene.Services);
        if (!isActiveInTree) return;
        component.Create();
        component.UpdateIsOn();
    }

    public T AddComponent<T>(T component) where T : Component
    {
        Add(component);
        return component;
    }

    /// <summary>
    /// Moves the object below another parent, or to the top level of its scene if the parent is null. By default it keeps its place in the
    /// world, else its position relative to the parent.
    /// </summary>
    public void MoveTo(GameObject? parent, bool keepWorldPlace = true)
    {
        ThrowIfDestroyed();
        parent?.ThrowIfDestroyed();
        if (parent is null && scene is null) throw new InvalidOperationException($"{Name} is not in a scene: add it to one first.");
        if (parent == Parent && (parent is not null || scene is not null)) return;
        for (var above = parent; above is not null; above = above.Parent)
        {
            if (above == this) throw new InvalidOperationException($"{Path} can't be moved below itself.");
        }
        var matrix = keepWorldPlace ? WorldMatrix : default;
        Siblings?.Remove(this);
        Parent = parent;
        if (parent is not null) parent.children.Add(this);
        else scene!.RootList.Add(this);
        OnTransformChanged();
        if (keepWorldPlace) SetWorldMatrix(matrix);
        if (parent?.scene is { } newScene && newScene != scene) Enter(newScene);
        else ApplyActiveState();
    }

    /// <summary>Destroys the object and its descendants. Their last callbacks are called at the end of the frame.</summary>
    public void Destroy()
    {
        if (isDestroyed) return;
        MarkDestroyed();
        // Remove it from the parent at once, but keep its own Parent, which its last callbacks may use.
        Siblings?.Remove(this);
        scene?.Game.FrameScheduler.DestroyLater(this);
    }

    /// <summary>Destroys the object and its descendants, and calls their last callbacks before it returns.</summary>
    public void DestroyNow()
    {
        if (!isDestroyed) MarkDestroyed();
        End();
    }

    /// <summary>Returns the first component of this class or interface on this object, or null.</summary>
    public T? Find<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T found) return found;
        }
        return null;
    }

    /// <summary>Like <see cref="Find{T}"/>, but throws if there is none.</summary>
    public T Get<T>() where T : class => Find<T>()
        ?? throw new MissingReferenceException(
            $"{Path} has no {typeof(T).Name}. It has: {string.Join(", ", components.Select(component => component.GetType().Name))}.");

    /// <summary>Returns all components of this class or interface on this object, in the order in which they were added.</summary>
    public IEnumerable<T> All<T>() where T : class => components.OfType<T>();

    /// <summary>
    /// Returns the first match on this object or its descendants, depth first. Allocates nothing, because some callers search in every
    /// frame.
    /// </summary>
    public T? FindBelow<T>(bool includeInactive = false) where T : class
    {
        if (isDestroyed || !includeInactive && !Active) return null;
        if (Find<T>() is { } found) return found;
        foreach (var child in children)
        {
            if (child.FindBelow<T>(includeInactive) is { } below) return below;
        }
        return null;
    }

    /// <summary>Returns all matches on this object and its descendants, depth first.</summary>
    public IEnumerable<T> AllBelow<T>(bool includeInactive = false) where T : class
    {
        if (isDestroyed || !includeInactive && !Active) yield break;
        foreach (var component in components.ToArray())
        {
            if (component is T found) yield return found;
        }
        foreach (var child in children.ToArray())
        {
            foreach (var found in child.AllBelow<T>(includeInactive)) yield return found;
        }
    }

    /// <summary>Returns the nearest match on this object or its ancestors.</summary>
    public T? FindAbove<T>() where T : class => (T?)FindAbove(typeof(T));

    /// <summary>Returns the direct child of this name. "A/B" is the child B of the child A.</summary>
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

    /// <summary>Returns the nearest descendant of this name, searched level by level.</summary>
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
        if (isDestroyed || !includeInactive && !Active) return null;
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

    /// <summary>Adds the object to a scene: sets all references first, then calls OnCreated, then OnEnabled.</summary>
    internal void Enter(Scene newScene)
    {
        SetScene(newScene);
        Prepare();
        ApplyActiveState();
    }

    internal void EnterAtTop(Scene newScene)
    {
        ThrowIfDestroyed();
        if (scene == newScene && Parent is null) return;
        Siblings?.Remove(this);
        Parent = null;
        newScene.RootList.Add(this);
        OnTransformChanged();
        Enter(newScene);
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

    /// <summary>
    /// Calls the lifecycle methods of the components after the active state or the parent has changed. While the scene is loading, leaves
    /// the later ones to the scene, which calls them for all objects together.
    /// </summary>
    internal void ApplyActiveState()
    {
        if (scene is null || scene.IsBeingBuilt) return;
        if (UpdateActiveState()) CreateOrDeactivate();
        if (!scene.IsBeingCreated) UpdateIsOn();
    }

    /// <summary>
    /// Updates the active state of the whole subtree before any callback is called: active components can be found and called, and can
    /// start routines, before they are created. Returns whether the state has changed.
    /// </summary>
    internal bool UpdateActiveState()
    {
        var isActive = !isDestroyed && Active && (Parent?.isActiveInTree ?? true);
        if (isActive == isActiveInTree) return false;
        isActiveInTree = isActive;
        foreach (var child in children) child.UpdateActiveState();
        return true;
    }

    internal void CreateOrDeactivate()
    {
        // A component may deactivate the object in OnCreated. The other components of that object are still created.
        var isActive = isActiveInTree;
        foreach (var component in components.ToArray())
        {
            if (isActive)
            {
                component.Create();
                continue;
            }
            component.UpdateIsOn();
            component.Deactivate();
        }
        foreach (var child in children.ToArray()) child.CreateOrDeactivate();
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
        isActiveInTree = false;
        Siblings?.Remove(this);
    }

    private void SetScene(Scene newScene)
    {
        scene = newScene;
        foreach (var child in children) child.SetScene(newScene);
    }

    private void SetWorldMatrix(Matrix3x2 matrix)
    {
        var local = Parent is not null && Matrix3x2.Invert(Parent.WorldMatrix, out var back) ? matrix * back : matrix;
        var rotation = MathF.Atan2(local.M12, local.M11);
        var scale = new Vector2(new Vector2(local.M11, local.M12).Length(), new Vector2(local.M21, local.M22).Length());
        if (local.GetDeterminant() < 0)
        {
            // The matrix does not tell which axis is mirrored. Assume the horizontal one, as characters are mirrored that way.
            scale.X = -scale.X;
            rotation = MathF.Atan2(-local.M12, -local.M11);
        }
        Position = local.Translation;
        Rotation = rotation * 180 / MathF.PI;
        Scale = scale;
    }

    private void OnTransformChanged()
    {
        ThrowIfDestroyed();
        if (isWorldMatrixStale) return;
        isWorldMatrixStale = true;
        foreach (var child in children) child.InvalidateWorldMatrix();
    }

    private void InvalidateWorldMatrix()
    {
        if (isWorldMatrixStale) return;
        isWorldMatrixStale = true;
        foreach (var child in children) child.InvalidateWorldMatrix();
    }

    private void MarkDestroyed()
    {
        isDestroyed = true;
        isActiveInTree = false;
        foreach (var component in components.ToArray()) component.Deactivate();
        foreach (var child in children.ToArray()) child.MarkDestroyed();
    }

    private void ThrowIfDestroyed()
    {
        if (isDestroyed) throw new ObjectDestroyedException(Name);
    }
}
