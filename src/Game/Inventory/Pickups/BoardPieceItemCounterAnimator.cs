namespace Pawnhollow;

/// <summary>Coins and crowns fly into their counter, each to its own place there.</summary>
public sealed class BoardPieceItemCounterAnimator : BoardPieceItemAnimator
{
    /// <summary>Seconds after which a row of finds has come to its end.</summary>
    private const double RowEnds = 2;

    private double lastFound = double.NegativeInfinity;
    private int inARow;

    public required InventoryItemCounterView Counter { get; init; }

    /// <summary>The sounds of those that are found soon after each other, if they make a tune.</summary>
    public IReadOnlyList<AudioEvent> AudioInARow { get; init; } = [];

    public override async Task PickUp(ItemFlight itemFlight)
    {
        await Appear(itemFlight);
        await itemFlight.FlyTo(Counter.PlaceOf(itemFlight.Number), DisappearTime, DisappearEase);
        itemFlight.Arrive();
        Play(AudioThere);
    }

    protected override AudioEvent? SoundOf(Item item)
    {
        if (AudioInARow.Count == 0) return AudioFound;
        inARow = Game.Clock.Time - lastFound < RowEnds ? inARow + 1 : 0;
        lastFound = Game.Clock.Time;
        return AudioInARow[Math.Min(inARow, AudioInARow.Count - 1)];
    }
}
