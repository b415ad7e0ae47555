namespace Pawnhollow.Content;

/// <summary>Restores the pieces that fell into the sea in earlier sessions.</summary>
public sealed class SwimmerRestorer : Component
{
    protected override void OnStarted()
    {
        foreach (var sleeper in GameObject.Scene.All<Sleeper>(includeInactive: true)
            .Where(sleeper => sleeper is { GameObject.Active: false, Water.Count: > 0 }).ToArray())
            GameObject.Scene.Add(Swimmer.Make(default, sleeper.Water, true));
    }
}
