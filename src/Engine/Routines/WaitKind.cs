namespace Pawnhollow.Engine;

internal enum WaitKind
{
    Frame,
    Seconds,
    RealSeconds,
    Condition,
    Tween,
    EndOfFrame,

    /// <summary>Ended by the code that it waits for, never by the clock.</summary>
    Signal,
}
