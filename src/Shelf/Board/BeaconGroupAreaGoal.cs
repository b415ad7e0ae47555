namespace Pawnhollow.Shelf;

/// <summary>Goal that is reached while the target is in an area of the world.</summary>
public sealed class BeaconGroupAreaGoal(Area area) : BeaconGroupGoal
{
    protected override void Update() => Accomplished = Target.IfAlive() is { } target && area.Contains(target.WorldPosition);
}
