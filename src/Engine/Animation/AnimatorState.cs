namespace Pawnhollow.Engine;

/// <summary>
/// A state of an <see cref="Animator"/> and how it is reached. It stays until something else is asked for, unless
/// <see cref="Then"/> names what follows.
/// </summary>
/// <param name="Name">Its name.</param>
/// <param name="ClipName">The clip of the puppet to play; none stands still.</param>
public sealed record AnimatorState(string Name, string? ClipName = null)
{
    public AnimatorState(string name, Clip clip) : this(name) => Clip = clip;

    /// <summary>A clip written for this state.</summary>
    public Clip? Clip { get; init; }

    /// <summary>The trigger that leads here, from wherever the animator is.</summary>
    public string? On { get; init; }

    /// <summary>The flag that holds it here; of several whose flags hold, the first one counts.</summary>
    public string? While { get; init; }

    /// <summary>Like <see cref="While"/>, for numbers and several flags.</summary>
    public Func<Animator, bool>? When { get; init; }

    /// <summary>The state that follows when the clip has ended.</summary>
    public string? Then { get; init; }

    public float Speed { get; init; } = 1;

    /// <summary>The number of the animator that its speed is multiplied with.</summary>
    public string? SpeedBy { get; init; }

    internal bool HasCondition => While is not null || When is not null;

    internal bool Holds(Animator animator) => (While is null || animator.Flag(While)) && (When is null || When(animator));
}
