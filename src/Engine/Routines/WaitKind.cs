namespace Pawnhollow.Engine;

internal enum WaitKind
{
    Frame,
    Seconds,
    RealSeconds,
    Condition,
    Tween,
    EndOfFrame,

    /// <summary>Ended by the awaited code, never by the clock.</summary>
    Signal,
}
