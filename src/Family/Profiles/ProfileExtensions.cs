namespace Pawnhollow.Family;

/// <summary>Shorthands for the family's metadata of a profile, and for its save on this computer.</summary>
public static class ProfileExtensions
{
    extension(IProfile child)
    {
        public ProfileMetadata Family
        {
            get => child.Find<ProfileMetadata>() ?? new ProfileMetadata();
            set => child.Keep(value);
        }

        /// <summary>Age on this day, in years; 0 if the birthday is unknown or in the future.</summary>
        public int AgeOn(DateTime today) => AgeOf(child.Family.Birthday, today);
    }

    extension(ProfileFiles files)
    {
        /// <summary>Returns whether a child has played with the profile on this computer, or its progress has arrived from the cloud.</summary>
        public bool HasSave(IProfile child) => files.Use(child, file => file.Progress.Status.Save is not null);

        /// <summary>Returns the id of the game that a child plays on this computer; empty if it has not begun.</summary>
        public string GameIdOf(IProfile child) => files.Use(child, file => file.Progress.Status is { Save: not null } status ? status.GameId : "");

        /// <summary>Returns the crowns that this computer has of a child. Before the first save, the status counts one that the child does not have.</summary>
        public int CrownsOf(IProfile child) => files.Use(child, file => file.Progress.Status is { Save: not null } status ? status.Crowns : 0);
    }

    /// <summary>Returns the profile as it is shown in lists. Of several with one name, all but the first get a number.</summary>
    public static ProfileListItem Describe(this IProfileManager children, IProfile child)
    {
        var before = children.TakeWhile(other => !other.Equals(child)).Count(other => other.Nickname == child.Nickname);
        return new(child.Id, child.Family.EmoteId, before == 0 ? child.Nickname : $"{child.Nickname} {before + 1}");
    }

    /// <summary>Returns the birthday of a child who turns this age today.</summary>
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
        var age = today.Year - born.Year;
        return Math.Max(0, born.AddYears(age) > today ? age - 1 : age);
    }
}
