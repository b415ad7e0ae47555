namespace Pawnhollow.Sync;

/// <summary>The profile list on a server.</summary>
public interface IProfileService
{
    /// <summary>The id of the signed-in user, who owns the profiles. Empty if no user is signed in or there are no accounts.</summary>
    string Account { get; }

    /// <summary>Whether that user is anonymous, so that no other device can have the profiles.</summary>
    bool IsAnonymous => false;

    Task<IProfile> Create(string nickname, CancellationToken token = default);

    Task<IProfile> Delete(IProfile profile, CancellationToken token = default);

    Task<IProfile> Update(IProfile profile, CancellationToken token = default);

    Task<IProfile> Get(string id, CancellationToken token = default);

    Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default);
}
