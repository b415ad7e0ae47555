namespace Pawnhollow.Content;

/// <summary>Whoever fell into the sea the last time is still there.</summary>
public sealed class Swimmers : Component
{
    protected override void Started()
    {
        foreach (var sleeper in Thing.Scene.All<Sleeper>(asleepToo: true).Where(sleeper => sleeper is { Thing.Active: false, Water.Count: > 0 }).ToArray())
            Thing.Scene.Add(Swimmer.Make(default, sleeper.Water, true));
    }
}
