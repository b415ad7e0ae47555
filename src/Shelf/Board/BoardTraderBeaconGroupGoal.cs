namespace Pawnhollow.Shelf;

/// <summary>Goal that is reached while the player can pay a trader.</summary>
public sealed class BoardTraderBeaconGroupGoal : BeaconGroupGoal
{
    /// <summary>The trader to pay. By default the one on this object.</summary>
    [Self] public BoardTrader Trader { get; init; } = null!;

    protected override void Update() => Accomplished = Trader.AreTradeRequirementsSatisfied();
}
