namespace Pawnhollow;

/// <summary>Small switches and tricks that have no page of their own.</summary>
public sealed class GameDebugMenu : DebuggerMenu
{
    [Inject] private readonly DebugSystem debugSystem = null!;
    [Inject] private readonly WorldSettings worlds = null!;
    [Inject(Optional = true)] private readonly BeaconSystem? beaconSystem = null;
    [Inject(Optional = true)] private readonly ILevelAnalytics? analytics = null;

    /// <summary>For those who want to see what happens when something goes wrong.</summary>
    private static void ThrowException() => throw new InvalidOperationException("Debug Test Exception");

    protected override void OnCreated()
    {
        base.OnCreated();
        var lines = new Column(12, "Tricks").Aligned(Anchor.TopLeft);
        if (beaconSystem is not null)
            lines.Add(Line("Show the way", new Toggle("switch", !beaconSystem.Silent, changed: isOn => beaconSystem.Silent = !isOn, name: "assist")));
        if (debugSystem.Settings.AdvancedModeEnabled)
        {
            lines.Add(Line("Also what only developers need", new Toggle("switch", debugSystem.AdvancedDebug, changed: isOn =>
            {
                debugSystem.AdvancedDebug = isOn;
                Refresh();
            }, name: "advanced")));
        }
        if (debugSystem.AdvancedDebug)
        {
            lines.Add(Line("Let something go wrong", Act("Fail", ThrowException, "fail")));
            if (analytics is ChessAnalyticsManager told) AddEnds(lines, told);
        }
        Add(Scrolled(lines));
    }

    /// <summary>Only the first time that a child comes to an end is told further, so chance decides about that.</summary>
    private void AddEnds(Column lines, ChessAnalyticsManager told)
    {
        foreach (var world in worlds.Worlds)
        {
            for (var chunk = 0; chunk < world.Chunks.Count; chunk++)
            {
                var number = chunk;
                lines.Add(Line($"Notify End : {world.Name}_{chunk}",
                    Act("Tell", () => told.NotifyWorldEnd(world.Name, number, Game.Random.Int(0, 100)), $"end {chunk}")));
            }
        }
    }
}
