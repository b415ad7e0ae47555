namespace Pawnhollow.Shelf;

/// <summary>Leads through the screens of a flow, which hang below its object.</summary>
public sealed class FlowController(StateMachine flow, ParentalGate gate) : Component, ITriggerHandler
{
    private bool isGatePassed;
    private bool hasBegun;

    /// <summary>Begins by itself in its first frame.</summary>
    public bool AutoStart { get; init; } = true;

    public string TriggerRequested { get; set; } = "";

    public event Action? FlowEnded;

    /// <summary>Begins, once, with the first screen or another one of the outer machine.</summary>
    public void StartStateMachine(string? stateName = null)
    {
        if (hasBegun) return;
        var first = stateName is null ? flow.States[0] : flow.States.FirstOrDefault(state => state.Name == stateName)
            ?? throw new FlowException($"There is no state \"{stateName}\" in {flow}. There are: {string.Join(", ", flow.States)}.");
        hasBegun = true;
        _ = Run(async () =>
        {
            await Walk(flow, first);
            FlowEnded.Raise();
        });
    }

    protected override void OnCreated()
    {
        foreach (var state in flow.Screens) state.Screen.Make(GameObject);
        gate.Screen.Make(GameObject);
    }

    protected override void OnStarted()
    {
        if (AutoStart) StartStateMachine();
    }

    /// <summary>Goes through a machine and brings back the trigger that led out of it, or none when its first door stayed shut.</summary>
    private async Task<string?> Walk(StateMachine machine, StateBase first)
    {
        StateBase? before = null;
        NodeBase next = first;
        string? trigger = null;
        while (next is StateBase state)
        {
            trigger = state is StateMachine inner ? await Walk(inner, inner.States[0]) : await Visit((FlowState)state);
            if (trigger is null)
            {
                if (before is null && machine != flow) return null;
                // Back to where the child came from. At the very first door there is nothing but to ask again.
                if (before is null) await Frame();
                else (next, before) = (before, null);
            }
            else if (machine.HasLinkTriggeredBy(trigger))
            {
                if (machine != flow) return trigger;
                (next, before) = (machine[trigger], state);
            }
            else if (state.HasLinkTriggeredBy(trigger))
            {
                (next, before) = (state[trigger], state);
            }
            else
            {
                Game.Log.Error(
                    $"Trigger \"{trigger}\" does not existe in the current StateMachine \"{machine}\" "
                    + "nor in any of its current node. Cannot navigate!");
                await Frame();
            }
        }
        return trigger;
    }

    /// <summary>Shows a screen until it names a trigger. None means that the parents' door before it stayed shut.</summary>
    private async Task<string?> Visit(FlowState state)
    {
        if (state.IsParentalGateNeeded && !isGatePassed)
        {
            if (!await AskParents(state)) return null;
        }
        else
        {
            state.Enter();
        }
        isGatePassed = state.IsParentalGateNeeded;
        await state.Screen.Run(this);
        while (TriggerRequested.Length == 0)
        {
            await Frame();
            await state.Screen.Run(this);
        }
        state.Leave();
        return TriggerRequested;
    }

    private async Task<bool> AskParents(FlowState wanted)
    {
        gate.Screen.Show(true);
        await gate.Screen.Run(this);
        var passed = TriggerRequested == gate.SuccessTrigger;
        if (!passed && TriggerRequested.Length > 0 && TriggerRequested != gate.FailTrigger)
            Game.Log.Error($"The gate asked for \"{TriggerRequested}\", but only for \"{gate.SuccessTrigger}\" and \"{gate.FailTrigger}\" there is an answer.");
        gate.Answer(passed);
        // The new screen comes before the old one goes, so that nothing flashes between them.
        if (passed) wanted.Enter();
        gate.Screen.Show(false);
        return passed;
    }
}
