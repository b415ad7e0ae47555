namespace Pawnhollow.Shelf;

/// <summary>Checks that a parent is present before a flow shows a protected screen.</summary>
/// <param name="screen">Creates its screen, which requests <see cref="SuccessTrigger"/> or <see cref="FailTrigger"/>.</param>
public sealed class ParentalGate(Func<GameObject> screen)
{
    public const string Success = "ParentalGate:Success";

    public const string Fail = "ParentalGate:Fail";

    /// <summary>Requested by the gate's screen when the check is passed. Not used to follow links of the flow.</summary>
    public string SuccessTrigger { get; init; } = Success;

    /// <summary>Requested by the gate's screen when the check has failed.</summary>
    public string FailTrigger { get; init; } = Fail;

    /// <summary>Raised after the screen of the check has appeared.</summary>
    public event Action? Entered;

    /// <summary>Raised with the result: true if the check was passed.</summary>
    public event Action<bool>? Answered;

    /// <summary>Raised before the screen of the check disappears.</summary>
    public event Action? Left;

    internal FlowScreen Screen { get; } = new(screen);

    internal void Enter()
    {
        Screen.Show(true);
        Entered.Raise();
    }

    internal void Answer(bool passed) => Answered.Raise(passed);

    internal void Leave()
    {
        Left.Raise();
        Screen.Show(false);
    }
}
