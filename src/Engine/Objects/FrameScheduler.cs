namespace Pawnhollow.Engine;

/// <summary>Who takes part in the frames of a game, and the order in which they are called.</summary>
/// <param name="breathe">Called between two of them.</param>
internal sealed class FrameScheduler(Action breathe)
{
    private readonly List<Component> starting = [];
    private readonly CallList steps = new(static component => component.CallStep(), "Update", breathe);
    private readonly CallList animations = new(static component => component.CallAnimate(), "UpdateAnimation", breathe);
    private readonly CallList lateSteps = new(static component => component.CallLateStep(), "LateUpdate", breathe);
    private readonly CallList fixedSteps = new(static component => component.CallFixedStep(), "FixedUpdate", breathe);
    private readonly List<GameObject> dying = [];

    public void Add(Component component)
    {
        if (!component.WasStarted) starting.Add(component);
        if (component.Kind.Steps) steps.Add(component);
        if (component.Kind.Animates) animations.Add(component);
        if (component.Kind.LateSteps) lateSteps.Add(component);
        if (component.Kind.FixedSteps) fixedSteps.Add(component);
    }

    public void Remove(Component component)
    {
        if (component.Kind.Steps) steps.Remove(component);
        if (component.Kind.Animates) animations.Remove(component);
        if (component.Kind.LateSteps) lateSteps.Remove(component);
        if (component.Kind.FixedSteps) fixedSteps.Remove(component);
    }

    public void DestroyLater(GameObject gameObject) => dying.Add(gameObject);

    /// <summary>The first steps of those who were switched on since the last frame; who comes meanwhile is next.</summary>
    public void Start()
    {
        for (var i = 0; i < starting.Count; i++)
        {
            if (starting[i].IsAlive) starting[i].Start();
        }
        starting.Clear();
    }

    public void Step() => steps.Call();

    public void Animate() => animations.Call();

    public void LateStep() => lateSteps.Call();

    public void FixedStep() => fixedSteps.Call();

    public void Destroy()
    {
        for (var i = 0; i < dying.Count; i++) dying[i].End();
        dying.Clear();
    }

    /// <summary>Those of a scene that goes before the frame ends, while its services are still there.</summary>
    public void Destroy(Scene scene)
    {
        for (var i = 0; i < dying.Count; i++)
        {
            if (dying[i].Scene == scene) dying[i].End();
        }
    }

    /// <summary>Components in the order in which they were switched on. It may change while it is gone through.</summary>
    private sealed class CallList(Action<Component> call, string name, Action breathe)
    {
        private readonly List<Component?> components = [];
        private readonly Dictionary<Component, int> places = new(ReferenceEqualityComparer.Instance);
        private int holes;

        public void Add(Component component)
        {
            places[component] = components.Count;
            components.Add(component);
        }

        public void Remove(Component component)
        {
            if (!places.Remove(component, out var place)) return;
            components[place] = null;
            holes++;
        }

        public void Call()
        {
            if (holes > components.Count / 4) Close();
            var count = components.Count;
            for (var i = 0; i < count; i++)
            {
                // Who has been switched on but not started yet waits for the next frame.
                if (components[i] is not { WasStarted: true, IsAlive: true } component) continue;
                try
                {
                    call(component);
                }
                catch (Exception exception)
                {
                    component.Log(exception, name);
                }
                breathe();
            }
        }

        private void Close()
        {
            components.RemoveAll(static component => component is null);
            holes = 0;
            for (var i = 0; i < components.Count; i++) places[components[i]!] = i;
        }
    }
}
