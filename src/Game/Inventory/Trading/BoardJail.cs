namespace Pawnhollow;

/// <summary>A door behind which one of the child's pieces waits to be freed. Its prisoner is what it sells, once.</summary>
[Stored("BoardJail")]
public sealed class BoardJail : BoardDoor
{
    [Child(Optional = true)] private readonly ChessPieceAnimator? prisoner = null;

    /// <summary>The piece in it, as the child will own it.</summary>
    public ChessPiece PieceItem => (ChessPiece)Sells[0].Item;

    /// <summary>The prisoner looks up while the child's piece is near and could help.</summary>
    public override Task TradeEnterSensor()
    {
        Feel(Mood.Happy);
        return base.TradeEnterSensor();
    }

    public override Task TradeExitSensor()
    {
        Feel(Mood.Sad);
        return base.TradeExitSensor();
    }

    public override async Task TradeFailure()
    {
        Feel(Mood.Sad);
        await base.TradeFailure();
    }

    protected override void OnStarted() => Feel(Mood.Sad);

    protected override Task HandOver()
    {
        Feel(Mood.Happy);
        return base.HandOver();
    }

    private void Feel(Mood mood)
    {
        if (prisoner is { IsActive: true }) prisoner.Mood = mood;
    }
}
