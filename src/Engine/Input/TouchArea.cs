using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// Takes touches for its object. In the interface it covers the element on the same object, in the world the shape that it
/// is given. Of several under a finger the foremost gets the touch.
/// </summary>
public sealed class TouchArea(Area? shape = null) : Component
{
    /// <summary>The shape in the space of the object, for things in the world.</summary>
    public Area? Shape { get; set; } = shape;

    /// <summary>In the world: larger ones get a touch before smaller ones, then who stands lower on the screen.</summary>
    public int Order { get; set; }

    /// <summary>In the interface: how far beyond the element it can be touched, in canvas units.</summary>
    public float Margin { get; set; }

    public event Action<Touch>? Pressed;

    /// <summary>Comes to the area that had the press, wherever the finger has gone.</summary>
    public event Action<Touch>? Released;

    /// <summary>Released where it was pressed.</summary>
    public event Action<Touch>? Clicked;

    public event Action<Touch>? Entered;

    /// <summary>Also in the middle of a drag.</summary>
    public event Action<Touch>? Left;

    public event Action<Touch>? DragBegan;

    public event Action<Touch>? Dragged;

    /// <summary>After the click, when the drag ended where it began.</summary>
    public event Action<Touch>? DragEnded;

    /// <summary>The wheel was turned over it, by so many notches to the right and upwards.</summary>
    public event Action<Vector2>? Scrolled;

    /// <summary>A finger lies on it that was pressed here.</summary>
    public bool IsHeld { get; internal set; }

    /// <summary>A finger or the mouse is over it.</summary>
    public bool IsHovered { get; private set; }

    internal bool TakesPresses => (Pressed ?? Released ?? Clicked) is not null;

    internal bool TakesDrags => (DragBegan ?? Dragged ?? DragEnded) is not null;

    internal bool TakesWheel => Scrolled is not null;

    /// <summary>Whether a point of the world lies in it.</summary>
    public bool Contains(Vector2 worldPoint) => Shape?.Contains(GameObject.ToLocal(worldPoint)) ?? false;

    /// <summary>Its middle, in pixels of the window.</summary>
    public Vector2 ScreenPosition
    {
        get
        {
            if (GameObject.Element is { } element) return element.ScreenPosition;
            var bounds = Shape?.Bounds ?? default;
            return Game.Display.Camera?.ToScreen(GameObject.ToWorld(new Vector2(bounds.MidX, bounds.MidY))) ?? default;
        }
    }

    /// <summary>Touches it as a finger would, once, wherever it is.</summary>
    public void Click()
    {
        var touch = new Touch(Game, 0, default);
        Press(touch);
        Release(touch, isHere: true);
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
