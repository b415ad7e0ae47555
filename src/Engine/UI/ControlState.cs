namespace Pawnhollow.Engine;

/// <summary>The states for which the skin has pictures.</summary>
internal enum ControlState
{
    Rest,
    Pressed,
    Focused,
    Locked,
}
