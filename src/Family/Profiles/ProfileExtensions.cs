namespace Pawnhollow.Family;

/// <summary>Reads and writes what the family knows of a child as if that belonged to the child itself.</summary>
public static class ProfileExtensions
{
    private const int DaysOfYear = 365;

    extension(IProfile child)
    {
        public ProfileMetadata Family
        {
            get => child.Find<ProfileMetadata>() ?? new ProfileMetadata();
            set => child.Keep(value);
        }

        /// <summary>In whole years, on this day; 0 when it is not known.</summary>
        public int AgeOn(DateTime today) => AgeOf(child.Family.Birthday, today);

        /// <summary>As it is seen among others.</summary>
        public ProfileListItem ToListed() => new(child.Id, child.Family.EmoteId, child.Nickname);
    }

    /// <summary>The birthday of a child who is so old today.</summary>
    public static IReadOnlyList<int> BirthdayOf(int age, DateTime today)
    {
        var day = today.AddYears(-age);
        return [day.Year, day.Month - 1, day.Day];
    }

    public static int AgeOf(IReadOnlyList<int> birthday, DateTime today)
    {
        if (birthday is not [var year and >= 1 and <= 9999, var month, var day]) return 0;
        month = Math.Clamp(month + 1, 1, 12);
        var born = new DateTime(year, month, Math.Clamp(day, 1, DateTime.DaysInMonth(year, month)));
        return (int)(today - born).TotalDays / DaysOfYear;
    }
}
