using System.Numerics;

namespace Pawnhollow;

/// <summary>The cell in front of a trader. Entering it starts the trade; the sensor area around it shows the price.</summary>
public sealed class BoardTradingSpot : BoardPieceInteractor
{
    [Inject(Optional = true)] private readonly BoardTradingSpotSystem? tradingSpotSystem = null;

    /// <summary>The trader of this spot. By default the nearest one in the scene.</summary>
    public BoardTrader Trader { get; set; } = null!;

    /// <summary>The object above which the price is shown. By default the trader.</summary>
    public GameObject? TradingRoot { get; set; }

    public TradingBubbleType TradingBubbleType { get; init; }

    /// <summary>Raised when a trade begins.</summary>
    public event Action<BoardTradingSpot>? Traded;

    /// <summary>Raised when the player wants to trade and can't.</summary>
    public event Action<BoardTradingSpot>? TradeFailed;

    /// <summary>Raised when a piece leaves the cell.</summary>
    public event Action<BoardTradingSpot>? Left;

    /// <summary>Raised when a piece enters the sensor area while trades are left.</summary>
    public event Action<BoardTradingSpot>? InfluenceEntered;

    public event Action<BoardTradingSpot>? InfluenceExited;

    /// <summary>
    /// Shrinks the spot until it is invisible, because the player has paid. It appears again when the piece leaves, if trades are left.
    /// </summary>
    public void Close() => _ = Run(() => Resize(0, Ease.BackIn));

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        if (Trader.CanTrade())
        {
            Traded.Raise(this);
            Close();
            piece.Animator?.LookAt(Trader.GameObject.WorldPosition);
            var trade = Trader.Run(Trader.Trade);
            // Let the piece move on once everything is paid, without waiting for a door to open.
            await Until(() => !trade.IsRunning || Trader.IsDelivering);
            if (!trade.IsRunning) await trade;
        }
        else if (Trader.HasTradesLeft)
        {
            TradeFailed.Raise(this);
            await Trader.TradeFailure();
        }
    }

    public override async Task OnExit(BoardPiece piece, Board board)
    {
        Left.Raise(this);
        if (Trader.HasTradesLeft) _ = Run(() => Resize(1, Ease.BackOut));
        await Frame();
    }

    public override async Task OnEnterSensor(BoardPiece piece, Board board)
    {
        if (Trader.HasTradesLeft)
        {
            _ = Trader.Run(Trader.TradeEnterSensor);
            InfluenceEntered.Raise(this);
        }
        await Frame();
    }

    public override async Task OnExitSensor(BoardPiece piece, Board board)
    {
        if (Trader.HasTradesLeft)
        {
            _ = Trader.Run(Trader.TradeExitSensor);
            InfluenceExited.Raise(this);
        }
        await Frame();
    }

    protected override void OnStarted()
    {
        var here = GameObject.WorldPosition;
        Trader ??= GameObject.Scene.All<BoardTrader>(includeInactive: true).MinBy(trader => Vector2.DistanceSquared(trader.GameObject.WorldPosition, here))
            ?? throw new MissingReferenceException($"{this} needs a BoardTrader in the scene, but there is none.");
        Trader.Refreshed += Refresh;
        if (Trader is BoardShop shop) shop.Entry = Cell.At(here);
        if (Trader is BoardDoor door) door.Refused += () => TradeFailed.Raise(this);
        tradingSpotSystem?.Enable(this);
        Refresh();
    }

    protected override void OnDestroyed()
    {
        if (Trader is not null) Trader.Refreshed -= Refresh;
        tradingSpotSystem?.Disable(this);
    }

    private void Refresh()
    {
        GameObject.Scale = Trader.HasTradesLeft ? Vector2.One : Vector2.Zero;
        // The player may be near, and no event follows when it leaves a trader without trades.
        if (!Trader.HasTradesLeft) InfluenceExited.Raise(this);
    }

    private async Task Resize(float to, Ease ease)
    {
        var from = GameObject.Scale.X;
        await Tween(0.5, ease, t => GameObject.Scale = new Vector2(from + (to - from) * t));
    }
}
