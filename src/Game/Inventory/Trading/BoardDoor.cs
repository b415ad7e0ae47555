namespace Pawnhollow;

/// <summary>Is in the way until the child has paid.</summary>
[Stored("BoardDoor")]
public class BoardDoor : BoardTrader, ISaveCallbackReceiver, IBarrier
{
    [Self] private readonly BoardPiece piece = null!;
    [Child] private readonly Animator animator = null!;

    /// <summary>Whether it has been paid: then it is open, or just about to open.</summary>
    [Stored("open")] public bool Open { get; set; }

    /// <summary>It begins to open.</summary>
    public event Action? Opened;

    /// <summary>The child wants to pass, and can't pay.</summary>
    public event Action? Refused;

    public bool IsClosed => !Open && !CanTrade();

    /// <summary>How a door moves.</summary>
    public static Animator States() => new(
        new("Closed"),
        new("Open", "opened") { While = "tradeComplete" },
        new("Opening", "open"),
        new("Locked", "locked") { Then = "Closed" },
        new("Paid", "coin") { Then = "Closed" });

    public override Task TradeFailure()
    {
        _ = animator.Play("Locked");
        return base.TradeFailure();
    }

    public void Refuse()
    {
        _ = Run(TradeFailure);
        Refused.Raise();
    }

    /// <summary>Called by its movement when the way is free.</summary>
    public void OpeningFinished() => UpdateOpen();

    public void OnBeforeSave()
    {
    }

    public void OnAfterLoad() => UpdateOpen();

    protected override void OnEnabled() => UpdateOpen();

    protected override void Exchanged() => Open = true;

    /// <summary>The coins stay in the lock, where it has places for them.</summary>
    protected override void PaymentLanded(Item item, int number)
    {
        _ = animator.Play("Paid");
        foreach (var puppet in GameObject.AllBelow<Puppet>()) puppet.Show($"coin-{number}");
    }

    protected override async Task HandOver()
    {
        piece.Walkable = true;
        Opened.Raise();
        try
        {
            await animator.Play("Opening");
        }
        finally
        {
            // Whatever became of the movement, the child has paid and can pass.
            if (IsAlive) UpdateOpen();
        }
        await base.HandOver();
    }

    private void UpdateOpen()
    {
        piece.Walkable = Open;
        animator.Set("tradeComplete", Open);
    }
}
