using System.Numerics;

namespace Pawnhollow;

/// <summary>The place in front of a trader. Who steps on it trades; who comes near sees the price.</summary>
public sealed class BoardTradingSpot : BoardPieceInteractor
{
    [Inject(Optional = true)] private readonly BoardTradingSpotSystem? tradingSpotSystem = null;

    /// <summary>With whom the child trades here. Without a choice it is the nearest trader.</summary>
    public BoardTrader Trader { get; set; } = null!;

    /// <summary>Over which thing the price hangs; without one, over the trader.</summary>
    public GameObject? TradingRoot { get; set; }

    public TradingBubbleType TradingBubbleType { get; init; }

    /// <summary>A trade begins.</summary>
    public event Action<BoardTradingSpot>? Traded;

    /// <summary>The child stands here and can't trade.</summary>
    public event Action<BoardTradingSpot>? TradeFailed;

    /// <summary>A piece has left this cell.</summary>
    public event Action<BoardTradingSpot>? Left;

    /// <summary>A piece has come near, while there is anything to trade.</summary>
    public event Action<BoardTradingSpot>? InfluenceEntered;

    public event Action<BoardTradingSpot>? InfluenceExited;

    /// <summary>There is nothing to pay here any more.</summary>
    public void Close() => _ = Run(() => Resize(0, Ease.BackIn));

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        if (Trader.CanTrade())
        {
            Traded.Raise(this);
            Close();
            piece.Animator?.LookAt(Trader.GameObject.WorldPosition);
            var trade = Trader.Run(Trader.Trade);
            // Who has paid can go on, and needn't wait until a door stands open.
            await Until(() => !trade.IsRunning || Trader.IsHandingOver);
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
            ?? throw new MissingReferenceException($"{this} found nobody who trades: a BoardTrader was expected in the scene.");
        Trader.Restored += RefreshSize;
        if (Trader is BoardShop shop) shop.Entry = Cell.At(here);
        if (Trader is BoardDoor door) door.Refused += () => TradeFailed.Raise(this);
        tradingSpotSystem?.Enable(this);
        RefreshSize();
    }

    protected override void OnDestroyed()
    {
        if (Trader is not null) Trader.Restored -= RefreshSize;
        tradingSpotSystem?.Disable(this);
    }

    private void RefreshSize() => GameObject.Scale = Trader.HasTradesLeft ? Vector2.One : Vector2.Zero;

    private async Task Resize(float to, Ease ease)
    {
        var from = GameObject.Scale.X;
        await Tween(0.5, ease, t => GameObject.Scale = new Vector2(from + (to - from) * t));
    }
}
