namespace Pawnhollow.Shelf;

/// <summary>A screen of a flow, and where it leads.</summary>
/// <param name="name">What messages call it.</param>
/// <param name="screen">Makes the screen. Its first <see cref="IRunnable"/> decides when it is over.</param>
public sealed class FlowState(string name, Func<GameObject> screen) : StateBase(name)
{
    /// <summary>Only parents get in.</summary>
    public bool IsParentalGateNeeded { get; init; }

    /// <summary>After its screen has appeared.</summary>
    public event Action<FlowState>? Entered;

    /// <summary>Before its screen disappears.</summary>
    public event Action<FlowState>? Left;

    internal FlowScreen Screen { get; } = new(screen);

    internal void Enter()
    {
        Screen.Show(true);
        Entered.Raise(this);
    }

    internal void Leave()
    {
        Left.Raise(this);
        Screen.Show(false);
    }
}
