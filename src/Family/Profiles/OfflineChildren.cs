using System.Text.RegularExpressions;

namespace Pawnhollow.Family;

/// <summary>Takes the place of the server where there is none: the list of children on this computer is the only one then.</summary>
public sealed partial class OfflineChildren(IProfileManager children) : IProfileService
{
    public string Account => "";

    [GeneratedRegex(@"^data/profile_(alone-\w+)\.json(\.last)?$")]
    private static partial Regex FileOfChild { get; }

    /// <summary>Of whom there are files, whatever the list says. Who played last comes first.</summary>
    public static IEnumerable<string> FindIds(DataFolder folder) => folder.Names("data").Select(name => FileOfChild.Match(name))
        .Where(match => match.Success).OrderByDescending(match => File.GetLastWriteTimeUtc(folder.PathOf(match.Value)))
        .Select(match => match.Groups[1].Value).Distinct();

    /// <summary>An id that was used once stays with the progress that may still lie under it.</summary>
    public Task<IProfile> Create(string nickname, CancellationToken token = default) =>
        Task.FromResult<IProfile>(new Profile($"alone-{Guid.NewGuid():N}", nickname));

    public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => Task.FromResult(profile);

    public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => Task.FromResult(profile);

    public Task<IProfile> Get(string id, CancellationToken token = default) =>
        Task.FromResult(children.Get(id) ?? throw new ArgumentException($"No child here has the id {id}.", nameof(id)));

    public Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default) => Task.FromResult<ReceivedList<IProfile>>([.. children]);
}
