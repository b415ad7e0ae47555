using System.Numerics;

namespace Pawnhollow;

/// <summary>The place in front of a trader. Who steps on it trades; who comes near sees the price.</summary>
public sealed class BoardTradingSpot : BoardPieceInteractor
{
    private readonly Handlers<BoardTradingSpot> traded = new();
    private readonly Handlers<BoardTradingSpot> tradeFailed = new();
    private readonly Handlers<BoardTradingSpot> left = new();
    private readonly Handlers<BoardTradingSpot> influenceEntered = new();
    private readonly Handlers<BoardTradingSpot> influenceExited = new();

    [Inject(Optional = true)] private readonly BoardTradingSpotSystem? tradingSpotSystem = null;

    /// <summary>With whom the child trades here. Without a choice it is the nearest trader.</summary>
    public BoardTrader Trader { get; set; } = null!;

    /// <summary>Over which thing the price hangs; without one, over the trader.</summary>
    public Thing? TradingRoot { get; set; }

    /// <summary>A trade begins.</summary>
    public event Action<BoardTradingSpot> Traded { add => traded.Add(value); remove => traded.Remove(value); }

    /// <summary>The child stands here and can't trade.</summary>
    public event Action<BoardTradingSpot> TradeFailed { add => tradeFailed.Add(value); remove => tradeFailed.Remove(value); }

    /// <summary>A piece has left this cell.</summary>
    public event Action<BoardTradingSpot> Left { add => left.Add(value); remove => left.Remove(value); }

    /// <summary>A piece has come near, while there is anything to trade.</summary>
    public event Action<BoardTradingSpot> InfluenceEntered { add => influenceEntered.Add(value); remove => influenceEntered.Remove(value); }

    public event Action<BoardTradingSpot> InfluenceExited { add => influenceExited.Add(value); remove => influenceExited.Remove(value); }

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        if (Trader.CanTrade())
        {
            traded.Raise(this);
            _ = Run(() => Resize(0, Ease.BackIn));
            piece.Animator?.LookAt(Trader.Thing.WorldPosition);
            var trade = Trader.Run(Trader.Trade);
            // Who has paid can go on, and needn't wait until a door stands open.
            await Until(() => !trade.IsRunning || Trader.IsHandingOver);
            if (!trade.IsRunning) await trade;
        }
        else if (Trader.IsTradeMultiplicable)
        {
            tradeFailed.Raise(this);
            await Trader.TradeFailure();
        }
    }

    public override async Task OnExit(BoardPiece piece, Board board)
    {
        left.Raise(this);
        if (Trader.IsTradeMultiplicable) _ = Run(() => Resize(1, Ease.BackOut));
        await Frame();
    }

    public override async Task OnEnterSensor(BoardPiece piece, Board board)
    {
        if (Trader.IsTradeMultiplicable)
        {
            _ = Trader.Run(Trader.TradeEnterSensor);
            influenceEntered.Raise(this);
        }
        await Frame();
    }

    public override async Task OnExitSensor(BoardPiece piece, Board board)
    {
        if (Trader.IsTradeMultiplicable)
        {
            _ = Trader.Run(Trader.TradeExitSensor);
            influenceExited.Raise(this);
        }
        await Frame();
    }

    protected override void Started()
    {
        var here = Thing.WorldPosition;
        Trader ??= Thing.Scene.All<BoardTrader>(asleepToo: true).MinBy(trader => Vector2.DistanceSquared(trader.Thing.WorldPosition, here))
            ?? throw new MissingReferenceException($"{this} found nobody who trades: a BoardTrader was expected in the scene.");
        Trader.Restored += RefreshSize;
        if (Trader is BoardDoor door) door.Refused += () => tradeFailed.Raise(this);
        tradingSpotSystem?.Enable(this);
        RefreshSize();
    }

    protected override void Destroyed()
    {
        if (Trader is not null) Trader.Restored -= RefreshSize;
        tradingSpotSystem?.Disable(this);
    }

    private void RefreshSize() => Thing.Scale = Trader.IsTradeMultiplicable ? Vector2.One : Vector2.Zero;

    private async Task Resize(float to, Ease ease)
    {
        var from = Thing.Scale.X;
        await Tween(0.5, ease, t => Thing.Scale = new Vector2(from + (to - from) * t));
    }
}
