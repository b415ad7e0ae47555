namespace Pawnhollow.Shelf;

/// <summary>Goal that is reached while the player can pay the trader on this object.</summary>
public sealed class BoardTraderBeaconGroupGoal : BeaconGroupGoal
{
    [Self] private readonly BoardTrader trader = null!;

    protected override void Update() => Accomplished = trader.AreTradeRequirementsSatisfied();
}
