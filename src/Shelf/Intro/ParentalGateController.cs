namespace Pawnhollow.Shelf;

/// <summary>Asks on the way through a flow whether a parent is there. Who closes the question has not passed.</summary>
public sealed class ParentalGateController : Component, IRunnable
{
    [Inject] private readonly Screens screens = null!;

    public async Task Run(ITriggerHandler handler) =>
        handler.TriggerRequested = await screens.Ask(new NumberWordsGate()) ? ParentalGate.Success : ParentalGate.Fail;
}
