using System.Diagnostics;

namespace Pawnhollow.Sync;

/// <summary>Measures how long a profile plays, from the moment at which this object is created.</summary>
public sealed class ProfilePlaySession(IProfile profile, TimeProvider calendar) : IProfilePlaySession
{
    private readonly Stopwatch stopwatch = Stopwatch.StartNew();

    public IProfile Profile => profile;

    public DateTime StartDateTime { get; } = calendar.UtcNow;

    public DateTime? EndDateTime { get; private set; }

    /// <summary>Play time without pauses.</summary>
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
