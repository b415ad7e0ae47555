namespace Pawnhollow.Sync;

/// <summary>
/// Typed access to the details of a profile. Each product adds named properties for its own kinds, such as "pupil.Groups".
/// </summary>
public static class ProfileMetadataExtensions
{
    extension(IProfile profile)
    {
        /// <summary>The id of the account that owns the profile; empty for a local profile.</summary>
        public string Account => profile.Find<ProfileAccount>()?.Id ?? "";

        /// <summary>
        /// The id of the profile in its account, for requests to servers. Differs from the id here if the profile was local at first, or if
        /// another profile here had the same id already.
        /// </summary>
        public string IdInAccount => profile.Find<ProfileAccount>() is { ProfileId.Length: > 0 } account ? account.ProfileId : profile.Id;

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

        /// <summary>Assigns the profile to another account; empty for none. It keeps its id there, since accounts can be merged.</summary>
        public void AssignTo(string account, bool isLocal = false, bool isMoved = false) =>
            profile.Keep((profile.Find<ProfileAccount>() ?? new()) with { Id = account, IsLocal = isLocal, IsMoved = isMoved });

        /// <summary>Gives the profile a new id in accounts. An account that lists the previous id then adds its own profile beside this one.</summary>
        public void ForgetIdInAccount() => profile.Keep((profile.Find<ProfileAccount>() ?? new()) with { ProfileId = profile.NewIdBeside });

        /// <summary>Returns whether the profile stays out of this account, even if the account is signed in or lists the profile.</summary>
        public bool IsExcludedFrom(string account) => account.Length > 0 && profile.Find<ProfileAccount>()?.ExcludedFrom == account;

        /// <summary>Keeps the profile out of an account; empty for none.</summary>
        public void ExcludeFrom(string account) => profile.Keep((profile.Find<ProfileAccount>() ?? new()) with { ExcludedFrom = account });
    }

    /// <summary>Returns the profile that has this id in its account, or null.</summary>
    public static IProfile? FindInAccount(this IEnumerable<IProfile> profiles, string id) => profiles.FirstOrDefault(profile => profile.IdInAccount == id);

    /// <summary>
    /// Returns the profile that has this id in a certain account, or null. Leaves out profiles that wait for the login of another parent: they can
    /// have the same id, from a former anonymous account.
    /// </summary>
    public static IProfile? FindInAccount(this IEnumerable<IProfile> profiles, string id, string account) => profiles
        .Where(profile => profile.Find<ProfileAccount>() is not { IsLocal: true } waiting || waiting.Id == account).FindInAccount(id);

    /// <summary>
    /// Splits a profile that two siblings use on different devices. The one in the list keeps its save and becomes local, to join the account as a
    /// new one. The account's profile is added beside it, without a save.
    /// </summary>
    public static void Separate(this IProfileManager profiles, IProfile profile)
    {
        var there = new Profile(profile.NewIdBeside, profile.Nickname, profile.Metadata.OfType<IProfileCloudMetadata>());
        there.Keep(new ProfileAccount { Id = profile.Account, ProfileId = profile.IdInAccount });
        profile.Keep(new ProfileAccount { ProfileId = profile.NewIdBeside });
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
