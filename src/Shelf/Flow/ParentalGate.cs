namespace Pawnhollow.Shelf;

/// <summary>Finds out whether a parent is there, before a flow shows what is only for them.</summary>
/// <param name="screen">Makes its screen, which asks for <see cref="Success"/> or <see cref="Fail"/>.</param>
public sealed class ParentalGate(Func<Thing> screen)
{
    public const string Success = "ParentalGate:Success";

    public const string Fail = "ParentalGate:Fail";

    /// <summary>Hears whether it was passed.</summary>
    public event Action<bool>? Answered;

    internal FlowScreen Screen { get; } = new(screen);

    internal void Answer(bool passed) => Answered.Raise(passed);
}
