using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Adds what a school stores for a profile as properties: avatar, language and classes.</summary>
public static class PupilExtensions
{
    /// <summary>Id of the pseudo class that marks local profiles.</summary>
    private const string LocalClass = "local";

    /// <summary>Some clients store this in place of an empty avatar name.</summary>
    private const string NoAvatar = "none";

    /// <summary>Returns a random avatar that few other pupils have, but never the last one of the list.</summary>
    public static string ChooseAvatar(RandomNumbers random, IEnumerable<IProfile> others) =>
        Avatars.Choose(random, others.Select(other => other.Avatar), Avatars.OfPupils.SkipLast(1));

    /// <summary>Whether this is the pseudo class of local profiles.</summary>
    public static bool IsLocal(this GroupInfo group) => group.Id == LocalClass;

    extension(IProfile pupil)
    {
        /// <summary>Name of the avatar. Empty if there is none; unknown here if a newer version of the game has set it.</summary>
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
        /// Whether the school knows this profile, even if it is in no class. False for local profiles and for the fallback profile, which
        /// is used while none is selected.
        /// </summary>
        public bool IsOnline => pupil.Id != Profile.FallbackId && !pupil.Groups.Any(IsLocal);

        /// <summary>Sets a random avatar that few other pupils have, if there is none. Returns whether it did.</summary>
        public bool EnsureAvatar(RandomNumbers random, IEnumerable<IProfile> others)
        {
            if (pupil.Avatar.Length > 0) return false;
            pupil.Avatar = ChooseAvatar(random, others);
            return true;
        }

        private ProfileSettings Settings => pupil.Find<ProfileSettings>() ?? new ProfileSettings();

        /// <summary>Marks the profile as local: known on this device only.</summary>
        public void AddLocalGroup(string name) => pupil.Groups = [.. pupil.Groups, new GroupInfo { Id = LocalClass, Name = name }];
    }
}
