using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The list of the children on the server, which can be out of reach, and wrong.</summary>
public sealed class FakeProfileService(params string[] children) : IProfileService
{
    private readonly ProfileServiceStub list = new(children.Select(id => new Profile(id, $"The child {id}")), 0);

    /// <summary>Whom it has forgotten.</summary>
    public string Missing { get; set; } = "";

    /// <summary>Whether an entry has lost its id.</summary>
    public bool HasGaps { get; set; }

    public bool IsDown { get; set; }

    /// <summary>Why it deletes nobody.</summary>
    public Exception? Refusal { get; set; }

    public string Account { get; set; } = "eva";

    /// <summary>What happens while the list is on its way.</summary>
    public Action? Answering { get; set; }

    public async Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default)
    {
        if (IsDown) throw new BackendNetworkException("Nobody answers.");
        var all = await list.GetProfiles(token);
        Answering?.Invoke();
        ReceivedList<IProfile> receivedList = [.. all.Where(profile => profile.Id != Missing)];
        if (HasGaps) receivedList.Add(new Profile("", ""));
        return receivedList;
    }

    public Task<IProfile> Create(string nickname, CancellationToken token = default) => list.Create(nickname, token);

    public async Task<IProfile> Delete(IProfile profile, CancellationToken token = default)
    {
        await Frame();
        return Refusal is null ? await list.Delete(profile, token) : throw Refusal;
    }

    public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => list.Update(profile, token);

    public Task<IProfile> Get(string id, CancellationToken token = default) => list.Get(id, token);
}
