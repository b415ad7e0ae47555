namespace Pawnhollow.Shelf;

/// <summary>
/// Plays actions side by side. Its owner steps it in each of its own frames, and can take an action out or bring all of them to their end.
/// </summary>
/// <example><code>
/// actions.Add(new ActionSeries { new ActionInterpolate(Ease.QuadOut, 0, 1, 0.3, value => piece.Opacity = value), new ActionWait(0.2), Leave });
/// protected override void Update() => actions.Update();
/// </code></example>
public sealed class ActionManager(Clock clock)
{
    private readonly List<ActionBase> leaving = [];
    private List<ActionBase> running = [];

    public int Count => running.Count;

    /// <summary>Begins it at once.</summary>
    public void Add(ActionBase action)
    {
        action.Manager = this;
        running.Add(action);
        action.Start(clock);
    }

    /// <summary>Takes it out, without ending it, when all have been stepped the next time.</summary>
    public void Remove(ActionBase action) => leaving.Add(action);

    /// <summary>Lets it be stepped after all others, if it is running.</summary>
    public void PutOnTop(ActionBase action)
    {
        if (running.Remove(action)) running.Add(action);
    }

    /// <summary>A frame of each action, also of those that are added meanwhile.</summary>
    public void Update() => StepAll(action => action.Update());

    /// <summary>The same for those that count in fixed steps.</summary>
    public void FixedUpdate() => StepAll(action => action.FixedUpdate());

    /// <summary>Ends all, as if they had come to their end by themselves.</summary>
    public void Clear()
    {
        var ended = running;
        running = [];
        foreach (var action in ended) action.End();
    }

    /// <summary>Forgets all as they are.</summary>
    public void RemoveAll() => running = [];

    /// <summary>Breaks all off, the first one first. What still had to happen has happened then.</summary>
    public void ToTheEnd()
    {
        while (running.Count > 0)
        {
            var first = running[0];
            first.Abort();
            running.Remove(first);
            // It is out already. Should it be played once more, it must not be taken out then.
            leaving.Remove(first);
        }
    }

    /// <summary>Those of exactly this type.</summary>
    public IReadOnlyList<ActionBase> GetActionsOfType(Type type) => running.FindAll(action => action.GetType() == type);

    /// <summary>Those of exactly this type, also in the groups that are running: a group goes before its members.</summary>
    public IReadOnlyList<ActionBase> GetActionsOfTypeRecursive(Type type) => [.. ActionGroup.Search(running, type)];

    /// <summary>Those of this type and of all that are built on it.</summary>
    public IReadOnlyList<T> GetActions<T>() where T : ActionBase => [.. running.OfType<T>()];

    private void StepAll(Func<ActionBase, bool> step)
    {
        for (var i = 0; i < running.Count; i++)
        {
            // Its step may take out others, or all.
            var action = running[i];
            if (!step(action)) leaving.Add(action);
        }
        foreach (var action in leaving) running.Remove(action);
        leaving.Clear();
    }
}
