using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The server's list of children, which can be unavailable or wrong.</summary>
public sealed class FakeProfileService(params string[] children) : IProfileService
{
    private readonly ProfileServiceStub list = new(children.Select(id => new Profile(id, $"The child {id}")), 0);

    /// <summary>Id of a child that is missing in the list.</summary>
    public string MissingId { get; set; } = "";

    /// <summary>Whether the list contains an entry without an id.</summary>
    public bool HasInvalidEntry { get; set; }

    public bool IsDown { get; set; }

    /// <summary>Exception that every deletion throws.</summary>
    public Exception? DeletionError { get; set; }

    public string Account { get; set; } = "eva";

    /// <summary>Called while the list is being sent.</summary>
    public Action? Responding { get; set; }

    public async Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default)
    {
        if (IsDown) throw new BackendNetworkException("The server does not respond.");
        var all = await list.GetProfiles(token);
        Responding?.Invoke();
        ReceivedList<IProfile> receivedList = [.. all.Where(profile => profile.Id != MissingId)];
        if (HasInvalidEntry) receivedList.Add(new Profile("", ""));
        return receivedList;
    }

    public Task<IProfile> Create(string nickname, CancellationToken token = default) => list.Create(nickname, token);

    public async Task<IProfile> Delete(IProfile profile, CancellationToken token = default)
    {
        await Frame();
        return DeletionError is null ? await list.Delete(profile, token) : throw DeletionError;
    }

    public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => list.Update(profile, token);

    public Task<IProfile> Get(string id, CancellationToken token = default) => list.Get(id, token);
}
