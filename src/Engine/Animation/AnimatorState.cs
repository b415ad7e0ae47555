namespace Pawnhollow.Engine;

/// <summary>
/// A state of an <see cref="Animator"/> and the conditions for entering it. It remains until another state is requested, or
/// <see cref="Then"/> follows at the end of its clip.
/// </summary>
/// <param name="Name">Name of the state.</param>
/// <param name="ClipName">Name of the puppet's clip; null for no movement.</param>
public sealed record AnimatorState(string Name, string? ClipName = null)
{
    public AnimatorState(string name, Clip clip) : this(name) => Clip = clip;

    /// <summary>A clip written in code for this state.</summary>
    public Clip? Clip { get; init; }

    /// <summary>Trigger that enters this state from any state. Restarts it if it is active.</summary>
    public string? On { get; init; }

    /// <summary>The state is active while this flag is set. If several states qualify, the first one is used.</summary>
    public string? While { get; init; }

    /// <summary>State to enter when the clip has ended.</summary>
    public string? Then { get; init; }

    public float Speed { get; init; } = 1;

    /// <summary>Whether a state that a flag asks for interrupts the clip. Otherwise, that state follows when the clip has ended.</summary>
    internal bool YieldsToFlags { get; init; }
}
