namespace Pawnhollow.Shelf;

/// <summary>A flow state that shows a screen.</summary>
/// <param name="name">Name for messages and for <see cref="FlowController.StartStateMachine"/>.</param>
/// <param name="screen">Creates the screen. Its first <see cref="IRunnable"/> decides when it ends.</param>
public sealed class FlowState(string name, Func<GameObject> screen) : StateBase(name)
{
    /// <summary>Whether the parental gate must be passed first.</summary>
    public bool IsParentalGateNeeded { get; init; }

    /// <summary>Raised after the screen has appeared.</summary>
    public event Action<FlowState>? Entered;

    /// <summary>Raised before the screen disappears.</summary>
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
