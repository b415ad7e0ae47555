namespace Pawnhollow;

/// <summary>
/// Shows a price bubble above a trader when the player's piece is near, and hides it when a trade begins or the piece leaves.
/// </summary>
public sealed class BoardTradingSpotSystem : Component
{
    private readonly Dictionary<BoardTradingSpot, BoardTradingBubbleView> bubbles = [];
    private readonly HashSet<BoardTradingSpot> near = [];
    private readonly Canvas canvas = new("Prices", -2);

    /// <summary>Creates the price bubble of a spot.</summary>
    public Func<BoardTradingSpot, BoardTradingBubbleView> BubbleTemplate { get; init; } = spot => new BoardTradingBubbleView(spot);

    /// <summary>All trading spots of the scene with their price bubbles.</summary>
    public IReadOnlyDictionary<BoardTradingSpot, BoardTradingBubbleView> Bubbles => bubbles;

    public void Enable(BoardTradingSpot spot)
    {
        var bubble = BubbleTemplate(spot);
        canvas.Add(bubble);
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

    protected override void OnCreated() => GameObject.Add(canvas.GameObject);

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

    /// <summary>Hides the bubbles of all spots of this trader, which can have several.</summary>
    private void OnTrade(BoardTradingSpot spot)
    {
        foreach (var (other, bubble) in bubbles)
        {
            if (other.Trader != spot.Trader) continue;
            bubble.Hide();
            if (!spot.Trader.WillHaveTradesLeft) other.Close();
        }
    }

    private void OnTradeFailure(BoardTradingSpot spot) => bubbles[spot].ShowMissingItems();

    private void OnExit(BoardTradingSpot spot)
    {
        if (!near.Contains(spot)) bubbles[spot].Hide();
    }
}
