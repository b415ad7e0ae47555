namespace Pawnhollow.Shelf;

/// <summary>Shows a parental gate as a step of a flow. Closing the question counts as failed.</summary>
/// <param name="viewTemplate">Creates the gate; by default a <see cref="NumberWordsGate"/>.</param>
public sealed class ParentalGateController(Func<ParentalGateView>? viewTemplate = null) : Component, IRunnable
{
    [Inject] private readonly Screens screens = null!;

    public async Task Run(ITriggerHandler handler) =>
        handler.TriggerRequested = await screens.Ask(viewTemplate?.Invoke() ?? new NumberWordsGate()) ? ParentalGate.Success : ParentalGate.Fail;
}
