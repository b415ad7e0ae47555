namespace Pawnhollow.Engine;

/// <summary>Objects that come and go together, with the services that they share.</summary>
public sealed class Scene : IDestroyable
{
    internal Scene(Game game, string name, Container services, bool isContext = false)
    {
        Game = game;
        Name = name;
        Services = services;
        IsContext = isContext;
        services.Bind(this);
    }

    public Game Game { get; }

    public string Name { get; }

    public Container Services { get; }

    /// <inheritdoc cref="SceneTemplate.IsContext"/>
    public bool IsContext { get; }

    public IReadOnlyList<GameObject> Roots => RootList;

    public bool IsAlive { get; private set; } = true;

    /// <summary>While its template adds objects: none wakes yet.</summary>
    internal bool IsBeingBuilt { get; private set; }

    /// <summary>Until all have had the created call: none is switched on yet.</summary>
    internal bool IsBeingCreated { get; private set; }

    internal List<GameObject> RootList { get; } = [];

    /// <summary>Adds an object at the top; it comes to life inside the call, or with all others while the scene is being built.</summary>
    public GameObject Add(GameObject gameObject)
    {
        if (!IsAlive) throw new ObjectDestroyedException($"The scene {Name}");
        gameObject.EnterAtTop(this);
        Game.Display.RefreshCover();
        return gameObject;
    }

    /// <summary>Adds a part of the interface, mostly a canvas.</summary>
    public T Add<T>(T element) where T : Element
    {
        Add(element.GameObject);
        return element;
    }

    /// <summary>The first component of this class or contract in the scene, in the order of the tree.</summary>
    public T? Find<T>(bool includeInactive = false) where T : class
    {
        foreach (var root in RootList)
        {
            if (root.FindBelow<T>(includeInactive) is { } found) return found;
        }
        return null;
    }

    public IEnumerable<T> All<T>(bool includeInactive = false) where T : class =>
        RootList.ToArray().SelectMany(root => root.AllBelow<T>(includeInactive));

    /// <summary>The object at a path from the top: "Boards/Octopus Pool".</summary>
    public GameObject? Child(string path)
    {
        var slash = path.IndexOf('/');
        var root = RootList.Find(gameObject => gameObject.Name == (slash < 0 ? path : path[..slash]));
        return slash < 0 ? root : root?.Child(path[(slash + 1)..]);
    }

    public override string ToString() => Name;

    /// <summary>Fills the scene, then brings everybody to life together.</summary>
    internal void Begin(Action<Scene> build)
    {
        IsBeingBuilt = IsBeingCreated = true;
        try
        {
            build(this);
            IsBeingBuilt = false;
            foreach (var root in RootList) root.WakeOrSleep();
            // Those who serve all others come first.
            foreach (var service in Services.Instances<Component>())
            {
                if (service.IsAwake) service.Create();
            }
            foreach (var root in RootList.ToArray()) root.CreateOrEndRoutines();
        }
        finally
        {
            IsBeingBuilt = IsBeingCreated = false;
        }
        foreach (var root in RootList.ToArray()) root.UpdateIsOn();
    }

    internal void End()
    {
        if (!IsAlive) return;
        Game.FrameScheduler.Destroy(this);
        // Last calls may add something, such as a cloud of dust, which goes too.
        for (var round = 0; round < 10 && RootList.Count > 0; round++)
        {
            foreach (var root in RootList.ToArray()) root.DestroyNow();
        }
        IsAlive = false;
        Services.Dispose();
    }
}
