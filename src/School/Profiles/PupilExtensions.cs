using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Reads and writes what a school knows of a child, beside its name, as if that belonged to the child itself.</summary>
public static class PupilExtensions
{
    /// <summary>The class of those who are known on this device only.</summary>
    private const string LocalClass = "local";

    /// <summary>What some write in place of nothing.</summary>
    private const string NoAvatar = "none";

    /// <summary>The last one never comes by chance.</summary>
    public static string AnyAvatar(RandomNumbers random) => random.Pick(Avatars.OfPupils.SkipLast(1).ToArray());

    /// <summary>Whether it stands for this device, and not for a class.</summary>
    public static bool IsLocal(this GroupInfo group) => group.Id == LocalClass;

    extension(IProfile pupil)
    {
        /// <summary>The name of its face, which may be one of a newer game; empty when it has none.</summary>
        public string Avatar
        {
            get => pupil.Settings.Avatar == NoAvatar ? "" : pupil.Settings.Avatar;
            set => pupil.Keep(pupil.Settings with { Avatar = value });
        }

        public string CultureName
        {
            get => pupil.Settings.CultureName;
            set => pupil.Keep(pupil.Settings with { CultureName = value });
        }

        public IReadOnlyList<GroupInfo> Groups
        {
            get => pupil.Find<ProfileGroupMetadata>()?.Groups ?? [];
            set => pupil.Keep(new ProfileGroupMetadata { Groups = value });
        }

        /// <summary>
        /// Whether the school knows it. A child who is in no class yet counts as known, but not who plays where nobody has been chosen.
        /// </summary>
        public bool IsOnline => pupil.Id != Profile.FallbackId && !pupil.Groups.Any(IsLocal);

        /// <summary>Gives it a face by chance, where it has none. Tells whether that was needed.</summary>
        public bool GiveFace(RandomNumbers random)
        {
            if (pupil.Avatar.Length > 0) return false;
            pupil.Avatar = AnyAvatar(random);
            return true;
        }

        private ProfileSettings Settings => pupil.Find<ProfileSettings>() ?? new ProfileSettings();

        /// <summary>Says that it is known on this device only.</summary>
        public void AddLocalGroup(string name) => pupil.Groups = [.. pupil.Groups, new GroupInfo { Id = LocalClass, Name = name }];
    }
}
