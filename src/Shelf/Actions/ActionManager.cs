namespace Pawnhollow.Shelf;

/// <summary>
/// Plays actions in parallel. Its owner must call <see cref="Update"/> each frame, and can remove actions or complete all of them.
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

    /// <summary>Adds an action and starts it immediately.</summary>
    public void Add(ActionBase action)
    {
        action.Manager = this;
        running.Add(action);
        action.Start(clock);
    }

    /// <summary>Removes an action, without ending it, after the next update.</summary>
    public void Remove(ActionBase action) => leaving.Add(action);

    /// <summary>Moves a running action to the end of the update order.</summary>
    public void PutOnTop(ActionBase action)
    {
        if (running.Remove(action)) running.Add(action);
    }

    /// <summary>Updates all actions, including those that are added during the update.</summary>
    public void Update() => StepAll(action => action.Update());

    /// <summary>Like <see cref="Update"/>, for actions that use fixed steps.</summary>
    public void FixedUpdate() => StepAll(action => action.FixedUpdate());

    /// <summary>Ends all actions as if they had finished normally.</summary>
    public void Clear()
    {
        var ended = running;
        running = [];
        foreach (var action in ended) action.End();
    }

    /// <summary>Removes all actions without ending them.</summary>
    public void RemoveAll() => running = [];

    /// <summary>Aborts all actions in order, so that their remaining effects are applied.</summary>
    public void ToTheEnd()
    {
        while (running.Count > 0)
        {
            var first = running[0];
            first.Abort();
            running.Remove(first);
            // The action is removed already. If it is added again, the next update must not remove it.
            leaving.Remove(first);
        }
    }

    /// <summary>Returns the running actions of exactly this type.</summary>
    public IReadOnlyList<ActionBase> GetActionsOfType(Type type) => running.FindAll(action => action.GetType() == type);

    /// <summary>Returns the actions of exactly this type, including those in running groups. A group comes before its members.</summary>
    public IReadOnlyList<ActionBase> GetActionsOfTypeRecursive(Type type) => [.. ActionGroup.Search(running, type)];

    /// <summary>Returns the running actions of this type or a derived one.</summary>
    public IReadOnlyList<T> GetActions<T>() where T : ActionBase => [.. running.OfType<T>()];

    private void StepAll(Func<ActionBase, bool> step)
    {
        for (var i = 0; i < running.Count; i++)
        {
            // The step may remove other actions, or all.
            var action = running[i];
            if (!step(action)) leaving.Add(action);
        }
        foreach (var action in leaving) running.Remove(action);
        leaving.Clear();
    }
}
