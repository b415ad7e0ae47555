namespace Pawnhollow.Engine;

/// <summary>Objects that are loaded and unloaded together, with the services that they share.</summary>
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

    /// <summary>True while the template adds objects. None of them is active yet.</summary>
    internal bool IsBeingBuilt { get; private set; }

    /// <summary>True until <c>OnCreated</c> was called on all components. None of them is enabled yet.</summary>
    internal bool IsBeingCreated { get; private set; }

    internal List<GameObject> RootList { get; } = [];

    /// <summary>
    /// Adds a top-level object. It is created before the call returns, or together with all others while the scene is built.
    /// </summary>
    public GameObject Add(GameObject gameObject)
    {
        if (!IsAlive) throw new ObjectDestroyedException($"The scene {Name}");
        gameObject.EnterAtTop(this);
        Game.Display.RefreshCover();
        return gameObject;
    }

    /// <summary>Adds a UI element, usually a canvas.</summary>
    public T Add<T>(T element) where T : Element
    {
        Add(element.GameObject);
        return element;
    }

    /// <summary>Returns the first component of this class or interface in the scene, in tree order.</summary>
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

    public override string ToString() => Name;

    /// <summary>Builds the scene, then creates and enables all its objects together.</summary>
    internal void Begin(Action<Scene> build)
    {
        IsBeingBuilt = IsBeingCreated = true;
        try
        {
            build(this);
            IsBeingBuilt = false;
            foreach (var root in RootList) root.UpdateActiveState();
            // Create services first, because the other components use them.
            foreach (var service in Services.Instances<Component>())
            {
                if (service.IsObjectActive) service.Create();
            }
            foreach (var root in RootList.ToArray()) root.CreateOrDeactivate();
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
        // The last callbacks may add objects, such as a dust cloud. Destroy these too.
        for (var round = 0; round < 10 && RootList.Count > 0; round++)
        {
            foreach (var root in RootList.ToArray()) root.DestroyNow();
        }
        IsAlive = false;
        Services.Dispose();
    }
}
