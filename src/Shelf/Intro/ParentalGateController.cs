namespace Pawnhollow.Shelf;

/// <summary>Shows the parental gate as a step of a flow. Closing the question counts as failed.</summary>
public sealed class ParentalGateController : Component, IRunnable
{
    [Inject] private readonly Screens screens = null!;

    public async Task Run(ITriggerHandler handler) =>
        handler.TriggerRequested = await screens.Ask(new NumberWordsGate()) ? ParentalGate.Success : ParentalGate.Fail;
}
