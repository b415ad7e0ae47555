namespace Pawnhollow.Shelf;

/// <summary>A time from one moment to another, such as that of a feast.</summary>
public readonly record struct DateRange(DateTime Start, TimeSpan Duration)
{
    public DateRange(DateTime start, DateTime end) : this(start, end - start)
    {
    }

    public DateTime End => Start + Duration;

    /// <summary>Whole days count, the first and the last one too.</summary>
    public bool IsDateInRange(DateTime date) => Start.Date <= date.Date && date.Date <= End.Date;

    /// <summary>The moments from its start on, one step apart, that lie before its end.</summary>
    public IEnumerable<DateTime> GetIterator(TimeSpan step)
    {
        ArgumentOutOfRangeException.ThrowIfLessThanOrEqual(step, TimeSpan.Zero);
        for (var moment = Start; moment < End; moment += step) yield return moment;
    }
}
