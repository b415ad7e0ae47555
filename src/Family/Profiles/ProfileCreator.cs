namespace Pawnhollow.Family;

/// <summary>Adds profiles. They can play at once, and join the signed-in account as soon as it answers.</summary>
public sealed class ProfileCreator(IProfileManager children, IProfileService service, AccountProfiles profiles, BackendSettings backend,
    BuildEnv build)
{
    /// <summary>
    /// The id of a profile that was added on this computer begins with this. It keeps its id when it joins an account.
    /// </summary>
    internal string LocalIdPrefix => $"{backend.ProfileKeyOf(Profile.FallbackId)}-";

    /// <summary>A random id, because an archived profile may come back.</summary>
    internal string NewLocalId => $"{LocalIdPrefix}{Guid.NewGuid():N}";

    public IProfile Add(ProfileInput input)
    {
        var details = new ProfileMetadata { EmoteId = input.Face, Birthday = ProfileExtensions.BirthdayOf(input.Age, build.Today) };
        var child = new Profile(NewLocalId, input.Name, details, new UnsentChange());
        child.AssignTo(service.Account, isAnonymous: service.IsAnonymous);
        children.MakeRoomFor(children.Count + 1);
        children.Add(child);
        profiles.JoinInBackground();
        return child;
    }
}
