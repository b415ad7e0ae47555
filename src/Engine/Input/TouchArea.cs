using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// Takes touches for its object. In the interface it covers the element on the same object, in the world the shape that it
/// is given. Of several under a finger the foremost gets the touch.
/// </summary>
public sealed class TouchArea(Area? shape = null) : Component
{
    private readonly Handlers<Touch> pressed = new();
    private readonly Handlers<Touch> released = new();
    private readonly Handlers<Touch> clicked = new();
    private readonly Handlers<Touch> entered = new();
    private readonly Handlers<Touch> left = new();
    private readonly Handlers<Touch> dragBegan = new();
    private readonly Handlers<Touch> dragged = new();
    private readonly Handlers<Touch> dragEnded = new();
    private readonly Handlers<Vector2> scrolled = new();

    /// <summary>The shape in the space of the object, for things in the world.</summary>
    public Area? Shape { get; set; } = shape;

    /// <summary>In the world: larger ones get a touch before smaller ones, then who stands lower on the screen.</summary>
    public int Order { get; set; }

    /// <summary>In the interface: how far beyond the element it can be touched, in canvas units.</summary>
    public float Margin { get; set; }

    public event Action<Touch> Pressed { add => pressed.Add(value); remove => pressed.Remove(value); }

    /// <summary>Comes to whoever had the press, wherever the finger has gone.</summary>
    public event Action<Touch> Released { add => released.Add(value); remove => released.Remove(value); }

    /// <summary>Released where it was pressed.</summary>
    public event Action<Touch> Clicked { add => clicked.Add(value); remove => clicked.Remove(value); }

    public event Action<Touch> Entered { add => entered.Add(value); remove => entered.Remove(value); }

    /// <summary>Also in the middle of a drag.</summary>
    public event Action<Touch> Left { add => left.Add(value); remove => left.Remove(value); }

    public event Action<Touch> DragBegan { add => dragBegan.Add(value); remove => dragBegan.Remove(value); }

    public event Action<Touch> Dragged { add => dragged.Add(value); remove => dragged.Remove(value); }

    /// <summary>After the click, when the drag ended where it began.</summary>
    public event Action<Touch> DragEnded { add => dragEnded.Add(value); remove => dragEnded.Remove(value); }

    /// <summary>The wheel was turned over it, by so many notches to the right and upwards.</summary>
    public event Action<Vector2> Scrolled { add => scrolled.Add(value); remove => scrolled.Remove(value); }

    /// <summary>A finger lies on it that was pressed here.</summary>
    public bool IsHeld { get; internal set; }

    /// <summary>A finger or the mouse is over it.</summary>
    public bool IsUnder { get; private set; }

    internal bool TakesPresses => pressed.Count + released.Count + clicked.Count > 0;

    internal bool TakesDrags => dragBegan.Count + dragged.Count + dragEnded.Count > 0;

    internal bool TakesWheel => scrolled.Count > 0;

    /// <summary>Whether a point of the world lies in it.</summary>
    public bool Contains(Vector2 worldPoint) => Shape?.Contains(Thing.ToLocal(worldPoint)) ?? false;

    /// <summary>Its middle, in pixels of the window.</summary>
    public Vector2 ScreenPosition
    {
        get
        {
            if (Thing.Find<Element>() is { } element) return element.ScreenPosition;
            var bounds = Shape?.Bounds ?? default;
            return Game.Display.Camera?.ToScreen(Thing.ToWorld(new Vector2(bounds.MidX, bounds.MidY))) ?? default;
        }
    }

    /// <summary>Touches it as a finger would, once, wherever it is.</summary>
    public void Click()
    {
        var touch = new Touch(Game, 0, default) { PressedAt = Game.Clock.RealTime };
        Press(touch);
        Release(touch, isHere: true);
    }

    internal void Press(Touch touch)
    {
        IsHeld = true;
        pressed.Raise(touch);
    }

    internal void Release(Touch touch, bool isHere)
    {
        IsHeld = false;
        released.Raise(touch);
        if (isHere && IsAlive) clicked.Raise(touch);
    }

    internal void Enter(Touch touch)
    {
        IsUnder = true;
        entered.Raise(touch);
    }

    internal void Leave(Touch touch)
    {
        IsUnder = false;
        left.Raise(touch);
    }

    internal void BeginDrag(Touch touch) => dragBegan.Raise(touch);

    internal void Drag(Touch touch) => dragged.Raise(touch);

    internal void EndDrag(Touch touch) => dragEnded.Raise(touch);

    internal void Scroll(Vector2 notches) => scrolled.Raise(notches);

    protected override void SwitchedOn() => Game.Input.Targets.Add(this);

    protected override void SwitchedOff()
    {
        IsHeld = IsUnder = false;
        Game.Input.Targets.Remove(this);
    }
}
