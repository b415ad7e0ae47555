namespace Pawnhollow;

/// <summary>Hangs the prices over the traders: each comes when the child is near, and goes when it has paid or walks away.</summary>
public sealed class BoardTradingSpotSystem : Component
{
    private readonly Dictionary<BoardTradingSpot, BoardTradingBubbleView> bubbles = [];
    private readonly HashSet<BoardTradingSpot> near = [];
    private readonly Canvas air = new("Prices", -2);

    /// <summary>The spots of the scene with their prices.</summary>
    public IReadOnlyDictionary<BoardTradingSpot, BoardTradingBubbleView> Bubbles => bubbles;

    public void Enable(BoardTradingSpot spot)
    {
        var bubble = new BoardTradingBubbleView(spot);
        air.Add(bubble);
        bubbles.Add(spot, bubble);
        spot.InfluenceEntered += OnEnterInfluence;
        spot.InfluenceExited += OnExitInfluence;
        spot.Traded += OnTrade;
        spot.TradeFailed += OnTradeFailure;
        spot.Left += OnExit;
    }

    public void Disable(BoardTradingSpot spot)
    {
        if (!bubbles.Remove(spot, out var bubble)) return;
        near.Remove(spot);
        bubble.GameObject.Destroy();
    }

    protected override void OnCreated() => GameObject.Add(air.GameObject);

    private void OnEnterInfluence(BoardTradingSpot spot)
    {
        near.Add(spot);
        bubbles[spot].Show();
    }

    private void OnExitInfluence(BoardTradingSpot spot)
    {
        near.Remove(spot);
        bubbles[spot].Hide();
    }

    /// <summary>A trader can have several places in front of it, with a price for each.</summary>
    private void OnTrade(BoardTradingSpot spot)
    {
        foreach (var (other, bubble) in bubbles)
        {
            if (other.Trader != spot.Trader) continue;
            bubble.Hide();
            if (!spot.Trader.WillHaveTradesLeft) other.Close();
        }
    }

    private void OnTradeFailure(BoardTradingSpot spot) => bubbles[spot].Wrong();

    private void OnExit(BoardTradingSpot spot)
    {
        if (!near.Contains(spot)) bubbles[spot].Hide();
    }
}
