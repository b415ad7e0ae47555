namespace Pawnhollow.Engine;

internal enum WaitKind
{
    Frame,
    Seconds,
    RealSeconds,
    Condition,
    Tween,
    EndOfFrame,

    /// <summary>Ended by whoever it waits for, never by the clock.</summary>
    Told,
}
