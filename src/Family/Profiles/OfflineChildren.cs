/*
 * Serves reads from the injected manager and leaves that list untouched on writes, all
 * synchronously and without looking at the cancellation tokens.
 */
namespace Pawnhollow.Family;

/// <summary>Replaces the profile service when there is no server. The local list is then the only one.</summary>
public sealed class OfflineChildren(IProfileManager children) : IProfileService
{
    public string Account => "";

    public Task<IProfile> Create(string nickname, CancellationToken token = default) =>
        throw new NotSupportedException("Without servers there is no account that could have a profile.");

    /// <summary>
    /// Hands back the same instance; the child stays in the manager's list after this call.
    /// </summary>
    public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => Task.FromResult(profile);

    public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => Task.FromResult(profile);

    /// <summary>
    /// The method is not async, so an unknown id throws at the call itself, not when the task is
    /// awaited.
    /// </summary>
    public Task<IProfile> Get(string id, CancellationToken token = default) =>
        Task.FromResult(children.Get(id) ?? throw new ArgumentException($"There is no local profile with the id {id}.", nameof(id)));

    public Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default) => Task.FromResult<ReceivedList<IProfile>>([.. children]);
}
