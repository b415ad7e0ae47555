using System.Diagnostics;

namespace Pawnhollow.Sync;

/// <summary>Counts how long a child plays, from the moment at which it is made.</summary>
public sealed class ProfilePlaySession(IProfile profile, TimeProvider calendar) : IProfilePlaySession
{
    private readonly Stopwatch stopwatch = Stopwatch.StartNew();

    public IProfile Profile => profile;

    public DateTime StartDateTime { get; } = calendar.UtcNow;

    public DateTime? EndDateTime { get; private set; }

    /// <summary>Without the pauses.</summary>
    public TimeSpan Played => stopwatch.Elapsed;

    public bool IsPlaying => stopwatch.IsRunning;

    public void Pause() => stopwatch.Stop();

    public void Resume() => stopwatch.Start();

    public void End()
    {
        stopwatch.Stop();
        EndDateTime = calendar.UtcNow;
    }
}
