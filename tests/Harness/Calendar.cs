namespace Pawnhollow.Tests;

/// <summary>The calendar of a game in a test. It shows today and goes on by itself, until the test sets it or lets time pass.</summary>
public sealed class Calendar : TimeProvider
{
    private TimeSpan ahead;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;

    /// <summary>Goes on from this moment.</summary>
    public void Set(DateTimeOffset moment) => ahead = moment - base.GetUtcNow();

    /// <summary>So much later, or earlier, without anybody waiting.</summary>
    public void Pass(TimeSpan time) => ahead += time;
}
