namespace Pawnhollow.Sync;

/// <summary>A child in the running game: it comes, plays, and goes. Each product says what that means.</summary>
public interface IProfileSession
{
    IProfile Profile { get; }

    /// <summary>None while the child does not play.</summary>
    IProfilePlaySession? PlaySession { get; }

    /// <summary>Lets the child play.</summary>
    Task<IProfilePlaySession?> Start();

    /// <summary>Begins again with what is saved now.</summary>
    Task<IProfilePlaySession?> Reload();

    /// <summary>The child goes.</summary>
    Task<IProfilePlaySession?> Quit();

    /// <summary>Takes the play session away, without ending it, so that another child can come.</summary>
    Task<IProfilePlaySession?> TearDown();

    /// <summary>Gives the child a new play session, which runs.</summary>
    void Setup();

    bool IsPlaying => PlaySession is { IsPlaying: true };
}
