namespace Pawnhollow.Shelf;

/// <summary>Is reached while a piece is in an area of the world.</summary>
public sealed class BeaconGroupAreaGoal(Area area) : BeaconGroupGoal
{
    protected override void Update() => Accomplished = Target.IfAlive() is { } target && area.Contains(target.WorldPosition);
}
