namespace Pawnhollow.Sync;

/// <summary>Holds one session for each child.</summary>
public interface IProfileSessionManager : IDisposable
{
    IEnumerable<IProfileSession> Sessions { get; }

    /// <summary>The session of the child who plays; none when no child does.</summary>
    IProfileSession? Current => Sessions.FirstOrDefault(session => session.IsPlaying);

    IProfileSession Create(IProfile profile);

    IProfileSession? Find(IProfile profile) => Sessions.FirstOrDefault(session => session.Profile.Equals(profile));

    IProfileSession GetOrCreate(IProfile profile) => Find(profile) ?? Create(profile);

    bool IsPlaying(IProfile profile) => Find(profile) is { IsPlaying: true };

    /// <summary>Lets a child play, after all others have made room, one after the other.</summary>
    async Task<IProfilePlaySession?> Start(IProfile profile)
    {
        foreach (var session in Sessions.ToArray()) await session.TearDown();
        return await GetOrCreate(profile).Start();
    }

    Task<IProfilePlaySession?> Quit(IProfile profile) => GetOrCreate(profile).Quit();
}
