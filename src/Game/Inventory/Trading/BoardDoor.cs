namespace Pawnhollow;

/// <summary>A door that blocks the path until the player has paid.</summary>
[Stored("BoardDoor")]
public class BoardDoor : BoardTrader, ISaveCallbackReceiver, IBarrier
{
    [Self] private readonly BoardPiece piece = null!;
    [Child] private readonly Animator animator = null!;

    /// <summary>Whether the player has paid. The door is then open or about to open.</summary>
    [Stored("open")] public bool Open { get; set; }

    /// <summary>Raised when the door begins to open.</summary>
    public event Action? Opened;

    /// <summary>Raised when the player tries to pass and can't pay.</summary>
    public event Action? Refused;

    public bool IsClosed => !Open && !CanTrade();

    /// <summary>Creates the animator with the states of a door.</summary>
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

    /// <summary>Opens or closes the door without an animation, after <see cref="Open"/> was set.</summary>
    public void UpdateOpen()
    {
        piece.Walkable = Open;
        animator.Set("tradeComplete", Open);
    }

    /// <summary>Called by the opening clip at its end, by name (see clips.json).</summary>
    public void OpeningFinished() => UpdateOpen();

    public void OnBeforeSave()
    {
    }

    public void OnAfterLoad() => UpdateOpen();

    protected override void OnEnabled() => UpdateOpen();

    protected override void Exchanged() => Open = true;

    /// <summary>Shows the paid coins in the lock, if the puppet has places for them.</summary>
    protected override void PaymentLanded(Item item, int number)
    {
        _ = animator.Play("Paid");
        foreach (var puppet in GameObject.AllBelow<Puppet>()) puppet.Show($"coin-{number}");
    }

    protected override async Task DeliverItems()
    {
        piece.Walkable = true;
        Opened.Raise();
        try
        {
            await animator.Play("Opening");
        }
        finally
        {
            // Even if the animation was cancelled, the player has paid and must be able to pass.
            if (IsAlive) UpdateOpen();
        }
        await base.DeliverItems();
    }
}
