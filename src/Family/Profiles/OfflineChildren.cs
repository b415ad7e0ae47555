using System.Text.RegularExpressions;

namespace Pawnhollow.Family;

/// <summary>Replaces the profile service when there is no server. The local list is then the only one.</summary>
public sealed partial class OfflineChildren(IProfileManager children) : IProfileService
{
    public string Account => "";

    [GeneratedRegex(@"^data/profile_(alone-\w+)\.json(\.last)?$")]
    private static partial Regex FileOfChild { get; }

    /// <summary>Returns the ids of all saves on the disk, whether the list has them or not. The last one written comes first.</summary>
    public static IEnumerable<string> FindIds(DataFolder folder) => folder.Names("data").Select(name => FileOfChild.Match(name))
        .Where(match => match.Success).OrderByDescending(match => File.GetLastWriteTimeUtc(folder.PathOf(match.Value)))
        .Select(match => match.Groups[1].Value).Distinct();

    /// <summary>Creates a profile with a new id, because an old save may still exist under a used one.</summary>
    public Task<IProfile> Create(string nickname, CancellationToken token = default) =>
        Task.FromResult<IProfile>(new Profile($"alone-{Guid.NewGuid():N}", nickname));

    public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => Task.FromResult(profile);

    public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => Task.FromResult(profile);

    public Task<IProfile> Get(string id, CancellationToken token = default) =>
        Task.FromResult(children.Get(id) ?? throw new ArgumentException($"There is no local profile with the id {id}.", nameof(id)));

    public Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default) => Task.FromResult<ReceivedList<IProfile>>([.. children]);
}
