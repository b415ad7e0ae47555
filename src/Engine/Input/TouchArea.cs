using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// Receives touches for its object: in the user interface within the element's bounds, in the world within <see cref="Shape"/>. If several
/// areas overlap, the foremost gets the touch.
/// </summary>
public sealed class TouchArea(Area? shape = null) : Component
{
    /// <summary>Touchable shape of a world object, in local coordinates.</summary>
    public Area? Shape { get; set; } = shape;

    /// <summary>
    /// Priority among world objects: a higher value gets the touch first; if equal, the object that is lower on the screen.
    /// </summary>
    public int Order { get; set; }

    /// <summary>Distance by which the touch area extends beyond the element, in canvas units.</summary>
    public float Margin { get; set; }

    public event Action<Touch>? Pressed;

    /// <summary>Raised for the area that was pressed, wherever the finger is released.</summary>
    public event Action<Touch>? Released;

    /// <summary>Raised when the finger is released on the area that was pressed.</summary>
    public event Action<Touch>? Clicked;

    public event Action<Touch>? Entered;

    /// <summary>Raised when the pointer leaves the area, also during a drag.</summary>
    public event Action<Touch>? Left;

    public event Action<Touch>? DragBegan;

    public event Action<Touch>? Dragged;

    /// <summary>Raised when the finger is released after a drag; after <see cref="Clicked"/>, if that is raised too.</summary>
    public event Action<Touch>? DragEnded;

    /// <summary>Raised when the mouse wheel turns over the area, with the notches to the right and upwards.</summary>
    public event Action<Vector2>? Scrolled;

    /// <summary>Whether a touch that began here is still down.</summary>
    public bool IsHeld { get; internal set; }

    /// <summary>Whether a finger or the mouse is over the area.</summary>
    public bool IsHovered { get; private set; }

    internal bool TakesPresses => (Pressed ?? Released ?? Clicked) is not null;

    /// <summary>
    /// If true, drags pass through to the parents, and a finger that slides still clicks the control below it. Set for lists that have
    /// nothing to scroll.
    /// </summary>
    internal bool IgnoresDrags { get; set; }

    internal bool TakesDrags => !IgnoresDrags && (DragBegan ?? Dragged ?? DragEnded) is not null;

    internal bool TakesWheel => Scrolled is not null;

    public bool Contains(Vector2 worldPoint) => Shape?.Contains(GameObject.ToLocal(worldPoint)) ?? false;

    /// <summary>Centre of the area, in window pixels.</summary>
    public Vector2 ScreenPosition
    {
        get
        {
            if (GameObject.Element is { } element) return element.ScreenPosition;
            var bounds = Shape?.Bounds ?? default;
            return Game.Display.Camera?.ToScreen(GameObject.ToWorld(new Vector2(bounds.MidX, bounds.MidY))) ?? default;
        }
    }

    /// <summary>Simulates a click without a press, even if the area is covered or outside of the window.</summary>
    public void Click() => Clicked.Raise(new Touch(Game, 0, default));

    /// <summary>Simulates a press and its release without a click.</summary>
    public void PressAndRelease()
    {
        var touch = new Touch(Game, 0, default);
        Press(touch);
        Release(touch, isHere: false);
    }

    internal void Press(Touch touch)
    {
        IsHeld = true;
        Pressed.Raise(touch);
    }

    internal void Release(Touch touch, bool isHere)
    {
        IsHeld = false;
        Released.Raise(touch);
        if (isHere && IsAlive) Clicked.Raise(touch);
    }

    internal void Enter(Touch touch)
    {
        IsHovered = true;
        Entered.Raise(touch);
    }

    internal void Leave(Touch touch)
    {
        IsHovered = false;
        Left.Raise(touch);
    }

    internal void BeginDrag(Touch touch) => DragBegan.Raise(touch);

    internal void Drag(Touch touch) => Dragged.Raise(touch);

    internal void EndDrag(Touch touch) => DragEnded.Raise(touch);

    internal void Scroll(Vector2 notches) => Scrolled.Raise(notches);

    protected override void OnEnabled() => Game.Input.HitTester.Add(this);

    protected override void OnDisabled()
    {
        IsHeld = IsHovered = false;
        Game.Input.HitTester.Remove(this);
    }
}
