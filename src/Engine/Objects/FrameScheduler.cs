namespace Pawnhollow.Engine;

/// <summary>Calls the frame callbacks of all active components of a game, in a fixed order.</summary>
/// <param name="refreshCover">Called after each component, so that a cover keeps moving during long work.</param>
internal sealed class FrameScheduler(Action refreshCover)
{
    private readonly List<Component> starting = [];
    private readonly CallList updates = new(static component => component.CallUpdate(), "Update", refreshCover);
    private readonly CallList animations = new(static component => component.CallUpdateAnimation(), "UpdateAnimation", refreshCover);
    private readonly CallList lateUpdates = new(static component => component.CallLateUpdate(), "LateUpdate", refreshCover);
    private readonly List<GameObject> destroyed = [];

    public void Add(Component component)
    {
        if (!component.WasStarted) starting.Add(component);
        if (component.Kind.HasUpdate) updates.Add(component);
        if (component.Kind.HasUpdateAnimation) animations.Add(component);
        if (component.Kind.HasLateUpdate) lateUpdates.Add(component);
    }

    public void Remove(Component component)
    {
        if (component.Kind.HasUpdate) updates.Remove(component);
        if (component.Kind.HasUpdateAnimation) animations.Remove(component);
        if (component.Kind.HasLateUpdate) lateUpdates.Remove(component);
    }

    public void DestroyLater(GameObject gameObject) => destroyed.Add(gameObject);

    /// <summary>Starts the components that were enabled since the last call, including those that are enabled meanwhile.</summary>
    public void Start()
    {
        for (var i = 0; i < starting.Count; i++)
        {
            if (starting[i].IsAlive) starting[i].Start();
        }
        starting.Clear();
    }

    public void Step() => updates.Call();

    public void Animate() => animations.Call();

    public void LateStep() => lateUpdates.Call();

    public void Destroy()
    {
        for (var i = 0; i < destroyed.Count; i++) destroyed[i].End();
        destroyed.Clear();
    }

    /// <summary>Ends the destroyed objects of a scene that is unloaded during the frame, while its services still exist.</summary>
    public void Destroy(Scene scene)
    {
        for (var i = 0; i < destroyed.Count; i++)
        {
            if (destroyed[i].Scene == scene) destroyed[i].End();
        }
    }

    /// <summary>Components in the order in which they were enabled. The list may change while it is iterated.</summary>
    private sealed class CallList(Action<Component> call, string name, Action refreshCover)
    {
        private readonly List<Component?> components = [];
        private readonly Dictionary<Component, int> indices = new(ReferenceEqualityComparer.Instance);
        private int emptyCount;

        public void Add(Component component)
        {
            indices[component] = components.Count;
            components.Add(component);
        }

        public void Remove(Component component)
        {
            if (!indices.Remove(component, out var index)) return;
            components[index] = null;
            emptyCount++;
        }

        public void Call()
        {
            if (emptyCount > components.Count / 4) Compact();
            var count = components.Count;
            for (var i = 0; i < count; i++)
            {
                // A component that was enabled but not started yet waits for the next frame.
                if (components[i] is not { WasStarted: true, IsAlive: true } component) continue;
                try
                {
                    call(component);
                }
                catch (Exception exception)
                {
                    component.Log(exception, name);
                }
                refreshCover();
            }
        }

        private void Compact()
        {
            components.RemoveAll(static component => component is null);
            emptyCount = 0;
            for (var i = 0; i < components.Count; i++) indices[components[i]!] = i;
        }
    }
}
