using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>A finger on the screen or a pressed mouse button, from its press to its release; also the mouse that only moves.</summary>
public sealed class Touch
{
    internal Touch(Game game, int finger, Vector2 position)
    {
        Game = game;
        Finger = finger;
        Start = Position = position;
    }

    /// <summary>0 for the mouse; fingers are counted from 1.</summary>
    public int Finger { get; }

    /// <summary>In pixels of the window, from its upper left corner.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Where it was pressed.</summary>
    public Vector2 Start { get; internal set; }

    /// <summary>How far it went since the last call, in pixels.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>1, or 2 for the second press of a double click.</summary>
    public int Clicks { get; internal set; } = 1;

    /// <summary>The point of the world that it lies on, seen through the main camera.</summary>
    public Vector2 WorldPosition => Game.Display.Camera?.ToWorld(Position) ?? default;

    /// <summary>
    /// The point of the world on which it was pressed. The second press of a double click means the same one as the first, though the view may
    /// have moved in between.
    /// </summary>
    public Vector2 WorldStart { get; internal set; }

    internal Game Game { get; }

    internal bool IsDown { get; set; }

    internal bool IsDragging { get; set; }

    /// <summary>Who lies under it now.</summary>
    internal TouchArea? Under { get; set; }

    /// <summary>Who took the press, and gets the release wherever that happens.</summary>
    internal TouchArea? Receiver { get; set; }

    internal TouchArea? Dragged { get; set; }
}
