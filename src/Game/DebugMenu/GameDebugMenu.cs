namespace Pawnhollow;

/// <summary>Debug page with switches and test actions that have no page of their own.</summary>
public sealed class GameDebugMenu : DebuggerMenu
{
    [Inject] private readonly DebugSystem debugSystem = null!;
    [Inject] private readonly WorldSettings worlds = null!;
    [Inject(Optional = true)] private readonly BeaconSystem? beaconSystem = null;
    [Inject(Optional = true)] private readonly ChessAnalyticsManager? analytics = null;

    /// <summary>Tests how the game handles an unexpected error.</summary>
    private static void ThrowException() => throw new InvalidOperationException("Debug Test Exception");

    protected override void OnCreated()
    {
        base.OnCreated();
        var lines = new Column(12, "Options").Aligned(Anchor.TopLeft);
        if (beaconSystem is not null)
            lines.Add(MakeRow("Hint arrow", new Toggle("switch", !beaconSystem.Silent, changed: isOn => beaconSystem.Silent = !isOn, name: "assist")));
        if (debugSystem.Settings.AdvancedModeEnabled)
        {
            lines.Add(MakeRow("Developer options", new Toggle("switch", debugSystem.AdvancedDebug, changed: isOn =>
            {
                debugSystem.AdvancedDebug = isOn;
                Refresh();
            }, name: "advanced")));
        }
        if (debugSystem.AdvancedDebug)
        {
            lines.Add(MakeRow("Throw an exception", MakeButton("Throw", ThrowException, "fail")));
            if (analytics is not null) AddCompletionButtons(lines, analytics);
        }
        Add(MakeScrollable(lines));
    }

    /// <summary>
    /// Adds a button for each chapter that reports its completion. Analytics log only the first completion, and the button sends a random
    /// count, so most clicks log nothing.
    /// </summary>
    private void AddCompletionButtons(Column lines, ChessAnalyticsManager manager)
    {
        foreach (var world in worlds.Worlds)
        {
            for (var chunk = 0; chunk < world.Chunks.Count; chunk++)
            {
                var number = chunk;
                lines.Add(MakeRow($"Notify End : {world.Name}_{chunk}",
                    MakeButton("Send", () => manager.NotifyWorldEnd(world.Name, number, Game.Random.Int(0, 100)), $"end {chunk}")));
            }
        }
    }
}
