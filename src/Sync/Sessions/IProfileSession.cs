namespace Pawnhollow.Sync;

/// <summary>
/// Starts, reloads and ends the game of one profile. Each method returns the play session that it has begun or removed, or null if there is none.
/// </summary>
public interface IProfileSession
{
    IProfile Profile { get; }

    /// <summary>Null while the profile is not in a game.</summary>
    IProfilePlaySession? PlaySession { get; }

    /// <summary>Starts the game with this profile.</summary>
    Task<IProfilePlaySession?> Start();

    /// <summary>Restarts the game with the progress that is stored now.</summary>
    Task<IProfilePlaySession?> Reload();

    /// <summary>Leaves the game.</summary>
    Task<IProfilePlaySession?> Quit();

    /// <summary>Removes the play session without ending it, so that another profile can start.</summary>
    Task<IProfilePlaySession?> TearDown();

    /// <summary>Creates a new play session, which runs at once.</summary>
    void Setup();

    bool IsPlaying => PlaySession is { IsPlaying: true };

    /// <summary>Whether <see cref="Reload"/> would interrupt nothing that the player wants to finish, such as a match.</summary>
    bool CanReload { get; }
}
