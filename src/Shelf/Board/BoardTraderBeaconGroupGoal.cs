namespace Pawnhollow.Shelf;

/// <summary>Is reached while the child can pay a trader.</summary>
public sealed class BoardTraderBeaconGroupGoal : BeaconGroupGoal
{
    [Self] private readonly BoardTrader trader = null!;

    protected override void Update() => Accomplished = trader.AreTradeRequirementsSatisfied();
}
