namespace Pawnhollow.Sync;

/// <summary>The progress of one child as a snapshot. What is in it, and which of two goes first, only the game knows.</summary>
public interface IProfileStateManager : IDisposable
{
    /// <summary>While the child plays, after each time that something was saved.</summary>
    event Action? StateChanged;

    /// <summary>The version in the cloud that this device last read or wrote. It lasts as long as the progress itself.</summary>
    string KnownIdentifier { get; set; }

    /// <summary>What the child has by now; null when it has nothing here.</summary>
    Task<ICommit?> GetState();

    /// <summary>
    /// Fails with a <see cref="ProfileStateSynchronizationException"/> when the child plays, or has gone on since somebody last asked what it
    /// has: then it could not be replaced by this version in the cloud.
    /// </summary>
    void ExpectRest(string identifier);

    /// <summary>
    /// Replaces all that the child has here, and keeps that aside; with null it has nothing any more. Fails as
    /// <see cref="ExpectRest"/> does.
    /// </summary>
    Task SetState(ICommit? state);

    /// <summary>Keeps a snapshot that has lost, until the child has played on with the other. Returns when it is safe.</summary>
    Task Keep(ICommit loser);
}
