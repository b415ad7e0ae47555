namespace Pawnhollow.Sync;

public interface IProfileSessionManager : IDisposable
{
    IEnumerable<IProfileSession> Sessions { get; }

    /// <summary>
    /// The session of the profile that is playing. Null if there is none, or while its play session is paused, for example to replace the
    /// progress. An open sheet pauses only the game time, not the play session.
    /// </summary>
    IProfileSession? Current => Sessions.FirstOrDefault(session => session.IsPlaying);

    IProfileSession Create(IProfile profile);

    IProfileSession? Find(IProfile profile) => Sessions.FirstOrDefault(session => session.Profile.Equals(profile));

    IProfileSession GetOrCreate(IProfile profile) => Find(profile) ?? Create(profile);

    bool IsPlaying(IProfile profile) => Find(profile) is { IsPlaying: true };

    /// <summary>Starts the game with a profile, after the play sessions of all profiles were removed, one after the other.</summary>
    async Task<IProfilePlaySession?> Start(IProfile profile)
    {
        foreach (var session in Sessions.ToArray()) await session.TearDown();
        return await GetOrCreate(profile).Start();
    }

    Task<IProfilePlaySession?> Quit(IProfile profile) => GetOrCreate(profile).Quit();
}
