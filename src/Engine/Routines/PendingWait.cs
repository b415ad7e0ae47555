using System.Threading.Tasks.Sources;

namespace Pawnhollow.Engine;

/// <summary>A pending wait of a routine. The instances are pooled, so that waiting allocates no memory.</summary>
internal sealed class PendingWait(WaitScheduler waitScheduler) : IValueTaskSource
{
    private short version;
    private Action<object?>? continuation;
    private object? state;
    private Exception? failure;
    private bool ended;
    private long startFrame;
    private long startPhase;

    public Routine Owner { get; private set; } = null!;
    public WaitKind Kind { get; private set; }

    /// <summary>The next wait of the same routine, as in a linked list.</summary>
    public PendingWait? Next { get; set; }

    /// <summary>Number of times that this pooled instance was used.</summary>
    public short Use => version;

    public double Due { get; set; }
    public Func<bool>? Condition { get; set; }
    public TweenStep? Tween { get; set; }
    public CancellationToken Token { get; set; }
    public bool HasEnded => ended;

    public ValueTask Begin(Routine owner, WaitKind kind, long frame, long phase, CancellationToken token)
    {
        Owner = owner;
        Kind = kind;
        startFrame = frame;
        startPhase = phase;
        Token = token;
        return new ValueTask(this, version);
    }

    /// <summary>
    /// Whether the wait may end at this point of the frame: an end-of-frame wait only there, a signal only if it was cancelled, all others
    /// not before the next frame.
    /// </summary>
    public bool MayEnd(Clock clock, bool endOfFrame, long phase) => Kind switch
    {
        WaitKind.Signal => Token.IsCancellationRequested,
        WaitKind.EndOfFrame => endOfFrame && startPhase < phase,
        _ => !endOfFrame && startFrame < clock.Frame,
    };

    /// <summary>Returns whether the wait is over. If <paramref name="reason"/> is not null, it ends with that exception.</summary>
    public bool IsDue(Clock clock, out Exception? reason)
    {
        reason = null;
        if (Token.IsCancellationRequested)
        {
            reason = new OperationCanceledException(Token);
            return true;
        }
        try
        {
            return Kind switch
            {
                WaitKind.Frame or WaitKind.EndOfFrame => true,
                WaitKind.Seconds => clock.Time >= Due - 1e-9,
                WaitKind.RealSeconds => clock.RealTime >= Due - 1e-9,
                WaitKind.Condition => Condition!(),
                WaitKind.Tween => Tween!.Advance(clock),
                _ => false,
            };
        }
        catch (Exception exception)
        {
            reason = exception;
            return true;
        }
    }

    /// <summary>Ends the wait and resumes the routine before it returns.</summary>
    public void End(Exception? exception = null)
    {
        if (ended) return;
        ended = true;
        failure = exception;
        if (continuation is not { } next) return;
        continuation = null;
        Owner.Resume(next, state);
    }

    ValueTaskSourceStatus IValueTaskSource.GetStatus(short token)
    {
        Check(token);
        if (!ended) return ValueTaskSourceStatus.Pending;
        return failure switch
        {
            null => ValueTaskSourceStatus.Succeeded,
            OperationCanceledException => ValueTaskSourceStatus.Canceled,
            _ => ValueTaskSourceStatus.Faulted,
        };
    }

    void IValueTaskSource.OnCompleted(Action<object?> next, object? nextState, short token, ValueTaskSourceOnCompletedFlags flags)
    {
        Check(token);
        if (ended)
        {
            next(nextState);
            return;
        }
        continuation = next;
        state = nextState;
    }

    void IValueTaskSource.GetResult(short token)
    {
        Check(token);
        if (!ended) throw new InvalidOperationException("This wait has not ended yet: await it.");
        var exception = failure;
        version++;
        // Clear all references: a pooled wait must not keep an unloaded scene in memory.
        Owner = null!;
        ended = false;
        failure = null;
        continuation = null;
        state = null;
        Condition = null;
        Tween = null;
        Token = default;
        Next = null;
        waitScheduler.ReturnToPool(this);
        if (exception is not null) System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(exception);
    }

    private void Check(short token)
    {
        if (token != version) throw new InvalidOperationException("A wait can be awaited only once.");
    }
}
