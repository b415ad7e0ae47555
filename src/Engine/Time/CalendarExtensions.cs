namespace Pawnhollow.Engine;

/// <summary>Returns the time of a calendar in the forms that the game stores and compares.</summary>
public static class CalendarExtensions
{
    extension(TimeProvider calendar)
    {
        /// <summary>Local date and time.</summary>
        public DateTime Now => DateTime.SpecifyKind(calendar.GetLocalNow().DateTime, DateTimeKind.Local);

        public DateTime UtcNow => calendar.GetUtcNow().UtcDateTime;

        /// <summary>Local date, at midnight.</summary>
        public DateTime Today => calendar.Now.Date;

        /// <summary>Milliseconds since 1970, the format of the services.</summary>
        public long UnixMilliseconds => calendar.GetUtcNow().ToUnixTimeMilliseconds();
    }
}
