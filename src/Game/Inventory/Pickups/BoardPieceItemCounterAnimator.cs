namespace Pawnhollow;

/// <summary>Animates coins and crowns into their HUD counter.</summary>
public sealed class BoardPieceItemCounterAnimator : BoardPieceItemAnimator
{
    /// <summary>Maximum time between two items of a series, in seconds.</summary>
    private const double SeriesTimeout = 2;

    private double lastFound = double.NegativeInfinity;
    private int seriesIndex;

    public required InventoryItemCounterView Counter { get; init; }

    /// <summary>
    /// Sounds for items found in quick succession, such as the notes of a tune. Replaces <see cref="BoardPieceItemAnimator.AudioFound"/>.
    /// </summary>
    public IReadOnlyList<AudioEvent> SeriesSounds { get; init; } = [];

    public override async Task PickUp(ItemFlight itemFlight)
    {
        await Appear(itemFlight);
        await itemFlight.FlyTo(Counter.PlaceOf(itemFlight.Number), DisappearTime, DisappearEase, scaleEase: DisappearScaleEase);
        itemFlight.Arrive();
        Play(AudioArrived);
    }

    protected override AudioEvent? SoundOf(Item item)
    {
        if (SeriesSounds.Count == 0) return AudioFound;
        seriesIndex = Game.Clock.Time - lastFound < SeriesTimeout ? seriesIndex + 1 : 0;
        lastFound = Game.Clock.Time;
        return SeriesSounds[Math.Min(seriesIndex, SeriesSounds.Count - 1)];
    }
}
