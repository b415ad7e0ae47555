/*
 * Holds the play session of one profile: Setup puts a running one in place, TearDown takes it out,
 * and subclasses define how the game starts, reloads and quits.
 */
namespace Pawnhollow.Sync;

/// <summary>Base class for the sessions of all products.</summary>
public abstract class ProfileSession(IProfile profile, TimeProvider calendar) : IProfileSession
{
    public IProfile Profile => profile;

    public IProfilePlaySession? PlaySession { get; protected set; }

    public virtual bool CanReload => true;

    public virtual void Setup() => PlaySession = new ProfilePlaySession(Profile, calendar);

    public abstract Task<IProfilePlaySession?> Start();

    public abstract Task<IProfilePlaySession?> Reload();

    public abstract Task<IProfilePlaySession?> Quit();

    public virtual Task<IProfilePlaySession?> TearDown()
    {
        // Kept so that the caller still gets the removed session, whose stopwatch is not stopped
        // here.
        var before = PlaySession;
        PlaySession = null;
        return Task.FromResult(before);
    }
}
