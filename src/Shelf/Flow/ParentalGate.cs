namespace Pawnhollow.Shelf;

/// <summary>Finds out whether a parent is there, before a flow shows what is only for them.</summary>
/// <param name="screen">Makes its screen, which asks for <see cref="SuccessTrigger"/> or <see cref="FailTrigger"/>.</param>
public sealed class ParentalGate(Func<GameObject> screen)
{
    public const string Success = "ParentalGate:Success";

    public const string Fail = "ParentalGate:Fail";

    /// <summary>What its screen asks for when a parent is there. No link of a flow is followed by this word.</summary>
    public string SuccessTrigger { get; init; } = Success;

    /// <summary>What it asks for when nobody is.</summary>
    public string FailTrigger { get; init; } = Fail;

    /// <summary>Hears whether it was passed.</summary>
    public event Action<bool>? Answered;

    internal FlowScreen Screen { get; } = new(screen);

    internal void Answer(bool passed) => Answered.Raise(passed);
}
