namespace Pawnhollow.Engine;

/// <summary>What a calendar shows, in the form in which it is kept and compared.</summary>
public static class CalendarExtensions
{
    extension(TimeProvider calendar)
    {
        /// <summary>Date and hour where the player is.</summary>
        public DateTime Now => DateTime.SpecifyKind(calendar.GetLocalNow().DateTime, DateTimeKind.Local);

        /// <summary>The same moment as everywhere else.</summary>
        public DateTime UtcNow => calendar.GetUtcNow().UtcDateTime;

        /// <summary>The date where the player is, at midnight.</summary>
        public DateTime Today => calendar.Now.Date;

        /// <summary>How services count: in milliseconds since 1970.</summary>
        public long UnixMilliseconds => calendar.GetUtcNow().ToUnixTimeMilliseconds();
    }
}
