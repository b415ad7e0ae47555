namespace Pawnhollow.Sync;

/// <summary>
/// Typed access to the details of a profile. Each product adds named properties for its own kinds, such as "pupil.Groups".
/// </summary>
public static class ProfileMetadataExtensions
{
    extension(IProfile profile)
    {
        /// <summary>The id of the account to which the profile belongs; empty for none.</summary>
        public string Account => profile.Find<ProfileAccount>()?.Id ?? "";

        /// <summary>Whether the profile belongs to the account of a parent, not to none or to an anonymous one.</summary>
        public bool HasParent => profile.Find<ProfileAccount>() is { Id.Length: > 0, IsAnonymous: false };

        /// <summary>Whether an account of the family product has confirmed that it has the profile.</summary>
        public bool IsConfirmed => profile.Find<ProfileAccount>() is { ProfileId.Length: > 0 };

        /// <summary>The id of the profile in its account, for requests to servers. Without one, the id on this device.</summary>
        public string IdInAccount => profile.Find<ProfileAccount>() is { ProfileId.Length: > 0 } account ? account.ProfileId : profile.Id;

        /// <summary>
        /// Identifies the storage of the profile in the cloud. Includes the account, because two accounts may have profiles with the same id. At school, the
        /// storage belongs to the pupil and stays the same if the teacher changes.
        /// </summary>
        public string StorageId => profile.IsConfirmed ? $"{profile.Account}/{profile.IdInAccount}" : profile.Id;

        /// <summary>A new id that begins with that of this profile, for use when the id itself is already taken on this device.</summary>
        internal string NewIdBeside => $"{profile.Id}-{Guid.NewGuid():N}";

        public T? Find<T>() where T : class, IProfileMetadata => profile.Metadata.OfType<T>().FirstOrDefault();

        /// <summary>Sets the details of this kind and replaces existing ones.</summary>
        public void Keep<T>(T entry) where T : IProfileMetadata
        {
            profile.Forget<T>();
            profile.Metadata.Add(entry);
        }

        public void Forget<T>() where T : IProfileMetadata
        {
            foreach (var entry in profile.Metadata.OfType<T>().ToArray()) profile.Metadata.Remove(entry);
        }

        /// <summary>Assigns the profile to an account; empty for none.</summary>
        /// <param name="idInAccount">Its id there; empty if the account has yet to confirm that it has the profile.</param>
        /// <param name="isAnonymous">Whether the account is anonymous.</param>
        public void AssignTo(string account, string idInAccount = "", bool isAnonymous = false) =>
            profile.Keep(new ProfileAccount { Id = account, ProfileId = idInAccount, IsAnonymous = isAnonymous });
    }

    /// <summary>
    /// Splits a profile in which two devices have different games. The one in the list keeps its save, and joins the account as a new one. The
    /// account's profile is added beside it, without a save.
    /// </summary>
    public static void Separate(this IProfileManager profiles, IProfile profile)
    {
        var there = new Profile(profile.NewIdBeside, profile.Nickname, profile.Metadata.OfType<IProfileCloudMetadata>());
        var account = profile.Find<ProfileAccount>() ?? new ProfileAccount();
        there.Keep(account with { ProfileId = profile.IdInAccount });
        profile.Keep(account with { ProfileId = "" });
        profiles.Update(profile);
        profiles.MakeRoomFor(profiles.Count + 1);
        profiles.Add(there);
    }

    /// <summary>
    /// Runs a request, and raises <see cref="IProfileManager.Updated"/> if it has changed the name or the details of a profile in the list. A
    /// request that fails or is cancelled may have changed a part of them.
    /// </summary>
    public static async Task<T> UpdateAfter<T>(this IProfileManager profiles, IProfile profile, Func<Task<T>> request)
    {
        var before = Profile.CopyOf(profile);
        try
        {
            return await request();
        }
        finally
        {
            if (profiles.Contains(profile) && (before.Nickname != profile.Nickname || !before.Metadata.SequenceEqual(profile.Metadata)))
                profiles.Update(profile);
        }
    }
}
