namespace Pawnhollow;

/// <summary>A door with a captured piece behind it. The player buys the piece by opening the door, once.</summary>
[Stored("BoardJail")]
public sealed class BoardJail : BoardDoor
{
    [Child(Optional = true)] private readonly ChessPieceAnimator? prisoner = null;

    /// <summary>The imprisoned piece as an item.</summary>
    public ChessPiece PieceItem => (ChessPiece)Sells[0].Item;

    /// <summary>The prisoner is happy while the player's piece is near.</summary>
    public override Task TradeEnterSensor()
    {
        SetMood(Mood.Happy);
        return base.TradeEnterSensor();
    }

    public override Task TradeExitSensor()
    {
        SetMood(Mood.Sad);
        return base.TradeExitSensor();
    }

    public override async Task TradeFailure()
    {
        SetMood(Mood.Sad);
        await base.TradeFailure();
    }

    protected override void OnStarted() => SetMood(Mood.Sad);

    protected override Task DeliverItems()
    {
        SetMood(Mood.Happy);
        return base.DeliverItems();
    }

    private void SetMood(Mood mood)
    {
        if (prisoner is { IsActive: true }) prisoner.Mood = mood;
    }
}
