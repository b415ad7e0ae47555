namespace Pawnhollow.Shelf;

/// <summary>Runs a flow and shows its screens, which are children of its object.</summary>
public sealed class FlowController(StateMachine flow, ParentalGate gate) : Component, ITriggerHandler
{
    private Routine? screenRoutine;
    private bool isGatePassed;
    private bool hasBegun;

    /// <summary>Whether the flow starts automatically in the first frame.</summary>
    public bool AutoStart { get; init; } = true;

    public string TriggerRequested { get; set; } = "";

    /// <summary>The state whose screen is shown. Null before the flow starts, during the parental gate, and after the end.</summary>
    public FlowState? Current { get; private set; }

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

    /// <summary>Ends the current screen and follows a trigger, for example from a button that belongs to no screen.</summary>
    public void ActivateTrigger(string trigger)
    {
        screenRoutine?.Stop();
        TriggerRequested = trigger;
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
            Enter(state);
        }
        isGatePassed = state.IsParentalGateNeeded;
        do
        {
            await RunScreen(state.Screen);
        }
        while (TriggerRequested.Length == 0);
        state.Leave();
        Current = null;
        return TriggerRequested;
    }

    private void Enter(FlowState state)
    {
        TriggerRequested = "";
        Current = state;
        state.Enter();
    }

    private async Task<bool> PassGate(FlowState wanted)
    {
        TriggerRequested = "";
        gate.Enter();
        await RunScreen(gate.Screen);
        var passed = TriggerRequested == gate.SuccessTrigger;
        if (!passed && TriggerRequested.Length > 0 && TriggerRequested != gate.FailTrigger)
        {
            Game.Log.Error($"The parental gate requested the trigger \"{TriggerRequested}\", expected \"{gate.SuccessTrigger}\" or "
                + $"\"{gate.FailTrigger}\". It counts as failed.");
        }
        gate.Answer(passed);
        // Show the new screen before hiding the gate. Otherwise an empty frame would be visible.
        if (passed) Enter(wanted);
        gate.Leave();
        return passed;
    }

    /// <summary>Runs a screen until it ends or <see cref="ActivateTrigger"/> ends it.</summary>
    private async Task RunScreen(FlowScreen screen)
    {
        // A listener may have requested a trigger as soon as the screen appeared.
        if (TriggerRequested.Length > 0)
        {
            await Frame();
            return;
        }
        screenRoutine = Run(() => screen.Run(this));
        await screenRoutine.Completed();
        // A screen that has requested no trigger runs again, but not in the same frame.
        if (TriggerRequested.Length == 0) await Frame();
    }
}
