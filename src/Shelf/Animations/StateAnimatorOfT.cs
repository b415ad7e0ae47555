using System.Collections;

namespace Pawnhollow.Shelf;

/// <summary>A <see cref="StateAnimator"/> whose states are defined in its collection initializer.</summary>
/// <example><code>
/// new GroupAnimator
/// {
///     { "visible", new(1) { Duration = 0.3 } },
///     { "invisible", new(0) { Duration = 0.2, Ease = Ease.QuadIn } },
/// }
/// </code></example>
public abstract class StateAnimator<T> : StateAnimator, IStateAnimation<T>, IEnumerable where T : notnull
{
    private readonly List<(string Name, T State, IStateAnimation<T>? Animation)> states = [];

    /// <param name="name">If two states have the same name, the first one counts.</param>
    /// <param name="state">The values of the state.</param>
    /// <param name="animation">Plays this state instead of the animator.</param>
    public void Add(string name, T state, IStateAnimation<T>? animation = null) => states.Add((name, state, animation));

    public override void SetState(string state)
    {
        var found = states.Find(one => one.Name == state);
        if (found.Name is not null) SetState(found.State);
    }

    public override async Task Play(string state, CancellationToken token = default)
    {
        var (name, record, animation) = states.Find(one => one.Name == state);
        if (name is not null) await (animation ?? this).Play(record, token);
    }

    public virtual void SetState(T state) => _ = Apply(state, true, default);

    public async Task Play(T state, CancellationToken token = default)
    {
        try
        {
            await Apply(state, false, token);
        }
        catch (OperationCanceledException) when (token.IsCancellationRequested)
        {
            // After a cancellation, the next animation continues from the current values.
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => states.GetEnumerator();

    /// <summary>Animates to the state, or applies it before the call returns.</summary>
    protected abstract Task Apply(T state, bool atOnce, CancellationToken token);
}
