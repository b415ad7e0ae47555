namespace Pawnhollow.Shelf;

/// <summary>A period of time, such as that of a holiday.</summary>
public readonly record struct DateRange(DateTime Start, TimeSpan Duration)
{
    public DateRange(DateTime start, DateTime end) : this(start, end - start)
    {
    }

    public DateTime End => Start + Duration;

    /// <summary>Compares whole days, including the first and the last one.</summary>
    public bool IsDateInRange(DateTime date) => Start.Date <= date.Date && date.Date <= End.Date;

    /// <summary>Returns the times from <see cref="Start"/> on at intervals of <paramref name="step"/>, excluding the end.</summary>
    public IEnumerable<DateTime> GetIterator(TimeSpan step)
    {
        ArgumentOutOfRangeException.ThrowIfLessThanOrEqual(step, TimeSpan.Zero);
        for (var moment = Start; moment < End; moment += step) yield return moment;
    }
}
