using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>A pointer: a finger or the pressed mouse button, from press to release, or the mouse moving without a press.</summary>
public sealed class Touch
{
    internal Touch(Game game, int finger, Vector2 position)
    {
        Game = game;
        Finger = finger;
        Start = Position = position;
    }

    /// <summary>0 for the mouse; fingers start at 1.</summary>
    public int Finger { get; }

    /// <summary>Position in window pixels, from the upper left corner.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Position of the press.</summary>
    public Vector2 Start { get; internal set; }

    /// <summary>Movement since the last event, in pixels.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>1, or 2 for the second press of a double click.</summary>
    public int Clicks { get; internal set; } = 1;

    /// <summary>World position under the pointer, as seen by the main camera.</summary>
    public Vector2 WorldPosition => Game.Display.Camera?.ToWorld(Position) ?? default;

    /// <summary>
    /// World position of the press. The second press of a double click keeps that of the first, because the camera may have moved in
    /// between.
    /// </summary>
    public Vector2 WorldStart { get; internal set; }

    /// <summary>The touch area that follows the touch. Null if it has not moved, or if nothing here can be dragged.</summary>
    public TouchArea? Dragged { get; internal set; }

    internal Game Game { get; }

    internal bool IsDown { get; set; }

    internal bool IsDragging { get; set; }

    /// <summary>The touch area under the pointer.</summary>
    internal TouchArea? Under { get; set; }

    /// <summary>The touch area that received the press. It also receives the release, wherever that happens.</summary>
    internal TouchArea? Receiver { get; set; }
}
