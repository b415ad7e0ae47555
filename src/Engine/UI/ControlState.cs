namespace Pawnhollow.Engine;

/// <summary>The states in which the kit draws a control.</summary>
internal enum ControlState
{
    Rest,
    Pressed,
    Focused,
    Locked,
}
