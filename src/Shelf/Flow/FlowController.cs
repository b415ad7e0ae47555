namespace Pawnhollow.Shelf;

/// <summary>Runs a flow and shows its screens, which are children of its object.</summary>
public sealed class FlowController(StateMachine flow, ParentalGate gate) : Component, ITriggerHandler
{
    private bool isGatePassed;
    private bool hasBegun;

    /// <summary>Whether the flow starts automatically in the first frame.</summary>
    public bool AutoStart { get; init; } = true;

    public string TriggerRequested { get; set; } = "";

    public event Action? FlowEnded;

    /// <summary>Starts the flow, at most once, with the first state or a named state of the outer machine.</summary>
    public void StartStateMachine(string? stateName = null)
    {
        if (hasBegun) return;
        var first = stateName is null ? flow.States[0] : flow.States.FirstOrDefault(state => state.Name == stateName)
            ?? throw new FlowException($"There is no state \"{stateName}\" in {flow}. There are: {string.Join(", ", flow.States)}.");
        hasBegun = true;
        _ = Run(async () =>
        {
            await RunMachine(flow, first);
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

    /// <summary>
    /// Runs a machine and returns the trigger that led out of it, or null if the parental gate of its first screen was not passed.
    /// </summary>
    private async Task<string?> RunMachine(StateMachine machine, StateBase first)
    {
        StateBase? before = null;
        NodeBase next = first;
        string? trigger = null;
        while (next is StateBase state)
        {
            trigger = state is StateMachine inner ? await RunMachine(inner, inner.States[0]) : await RunState((FlowState)state);
            if (trigger is null)
            {
                if (before is null && machine != flow) return null;
                // Return to the previous state. The very first one has none, so the gate asks again.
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

    /// <summary>Shows a screen until it requests a trigger. Returns null if its parental gate was not passed.</summary>
    private async Task<string?> RunState(FlowState state)
    {
        if (state.IsParentalGateNeeded && !isGatePassed)
        {
            if (!await PassGate(state)) return null;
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

    private async Task<bool> PassGate(FlowState wanted)
    {
        gate.Screen.Show(true);
        await gate.Screen.Run(this);
        var passed = TriggerRequested == gate.SuccessTrigger;
        if (!passed && TriggerRequested.Length > 0 && TriggerRequested != gate.FailTrigger)
        {
            Game.Log.Error($"The parental gate requested the trigger \"{TriggerRequested}\", expected \"{gate.SuccessTrigger}\" or "
                + $"\"{gate.FailTrigger}\". It counts as failed.");
        }
        gate.Answer(passed);
        // Show the new screen before hiding the gate. Otherwise an empty frame would be visible.
        if (passed) wanted.Enter();
        gate.Screen.Show(false);
        return passed;
    }
}
