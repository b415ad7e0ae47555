namespace Pawnhollow.Framework;

/// <summary>
/// Plays what its owner does, also several things at once, and can bring all of it to its end at any moment: then everything is as if
/// it had been played.
/// </summary>
/// <example><code>
/// actions.Add(() => Hop(to), end: () => Thing.Position = to);
/// actions.ToTheEnd();
/// </code></example>
public sealed class ActionManager(Component owner)
{
    private readonly List<Entry> running = [];

    public int Count => running.Count;

    /// <summary>Begins at once.</summary>
    /// <param name="action">Plays it over some frames.</param>
    /// <param name="end">Leaves everything as it has to be afterwards. Called once, whether it was played or not.</param>
    public void Add(Func<Task> action, Action? end = null)
    {
        var entry = new Entry(end);
        running.Add(entry);
        entry.Routine = owner.Run(async () =>
        {
            try
            {
                await action();
                entry.Finish();
            }
            finally
            {
                running.Remove(entry);
            }
        });
        // It may have been brought to its end in its first step.
        if (entry.HasEnded) entry.Routine.Stop();
    }

    /// <summary>Ends all that is being played, in the order in which it began.</summary>
    public void ToTheEnd()
    {
        foreach (var entry in running.ToArray())
        {
            entry.Routine?.Stop();
            entry.Finish();
        }
    }

    private sealed class Entry(Action? end)
    {
        public Routine? Routine { get; set; }

        public bool HasEnded { get; private set; }

        public void Finish()
        {
            if (HasEnded) return;
            HasEnded = true;
            end?.Invoke();
        }
    }
}
