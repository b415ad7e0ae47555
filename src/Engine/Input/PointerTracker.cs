using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Tracks each finger and the mouse from press to release, and notifies the touch areas.</summary>
internal sealed class PointerTracker(Game game, Input input, HitTester hitTester)
{
    private const double DoubleClickTime = 0.35;

    /// <summary>Distance in canvas units at which a drag begins. It is large because children don't hold a finger still.</summary>
    private const float DragStart = 12;

    private readonly List<Touch> touches = [];
    private (Vector2 Position, Vector2 World, double Time, int Clicks, TouchArea? Taker) lastPress;

    /// <summary>Pointers that are pressed.</summary>
    public IEnumerable<Touch> Pressed => touches.Where(touch => touch.IsDown);

    /// <summary>Number of touches that began in this frame.</summary>
    public int Began { get; private set; }

    /// <inheritdoc cref="Input.LastPress"/>
    public Vector2? LastPress => lastPress.Clicks > 0 ? lastPress.Position : null;

    private float DragDistance => DragStart * game.Display.CanvasScale;

    public void BeginFrame() => Began = 0;

    /// <summary>Updates the area under each pointer, because objects can also move below a finger that lies still.</summary>
    public void UpdateHovers()
    {
        for (var i = touches.Count - 1; i >= 0 && i < touches.Count; i--) UpdateHover(touches[i]);
    }

    public void Press(Vector2 point, int finger)
    {
        // The system may not have reported the release of the previous press.
        Cancel(finger);
        var touch = Find(finger) ?? Add(finger, point);
        touch.Position = touch.Start = point;
        touch.Delta = default;
        touch.IsDown = true;
        var now = game.Clock.RealTime;
        var first = lastPress;
        var isRepeated = now - first.Time < Input.RepeatTime && Vector2.Distance(point, first.Position) < 2 * DragDistance;
        var isSecond = isRepeated && first.Clicks == 1 && now - first.Time < DoubleClickTime;
        touch.Clicks = isSecond ? 2 : 1;
        touch.WorldStart = isSecond ? first.World : touch.WorldPosition;
        lastPress = (point, touch.WorldStart, now, touch.Clicks, null);
        Began++;
        UpdateHover(touch);
        if (!input.Enabled) return;
        // Children often double-tap. For a moment, ignore further taps if another control has appeared there since the first.
        if (isRepeated && first.Taker is not null && Taker(hitTester.FindArea(first.Position)) != first.Taker)
        {
            lastPress = first;
            return;
        }
        touch.Receiver = lastPress.Taker = Taker(touch.Under);
        input.Focus.Touch(touch.Receiver);
        touch.Receiver?.Press(touch);
    }

    public void Move(Vector2 point, int finger)
    {
        // The mouse also moves without a press. A finger whose touch was cancelled is ignored until it is pressed again.
        if ((Find(finger) ?? (finger == 0 ? Add(finger, point) : null)) is not { } touch) return;
        touch.Delta = point - touch.Position;
        touch.Position = point;
        UpdateHover(touch);
        if (!touch.IsDown || !input.Enabled) return;
        if (!touch.IsDragging && Vector2.Distance(point, touch.Start) >= DragDistance) BeginDrag(touch);
        if (touch.Dragged is { IsAlive: true } dragged) dragged.Drag(touch);
    }

    public void Release(Vector2 point, int finger)
    {
        if (Find(finger) is not { IsDown: true } touch) return;
        if (touch.Position != point) Move(point, finger);
        else UpdateHover(touch);
        End(touch, mayClick: true);
    }

    /// <summary>Ends one touch, or all, without a click.</summary>
    public void Cancel(int? finger = null)
    {
        foreach (var touch in touches.ToArray())
        {
            if (touch.IsDown && (finger is null || touch.Finger == finger)) End(touch, mayClick: false);
        }
    }

    public void Scroll(Vector2 point, Vector2 notches) => Nearest(hitTester.FindArea(point), area => area.TakesWheel)?.Scroll(notches);

    private static TouchArea? Taker(TouchArea? area) => Nearest(area, one => one.TakesPresses);

    private static TouchArea? Nearest(TouchArea? area, Func<TouchArea, bool> wanted)
    {
        for (var gameObject = area?.GameObject; gameObject is not null; gameObject = gameObject.Parent)
        {
            if (gameObject.Find<TouchArea>() is { IsActive: true } found && wanted(found)) return found;
        }
        return null;
    }

    private Touch? Find(int finger) => touches.Find(touch => touch.Finger == finger);

    private Touch Add(int finger, Vector2 point)
    {
        var added = new Touch(game, finger, point);
        touches.Add(added);
        return added;
    }

    private void UpdateHover(Touch touch)
    {
        var under = input.Enabled ? hitTester.FindArea(touch.Position) : null;
        if (under == touch.Under) return;
        var before = touch.Under;
        touch.Under = under;
        if (before is { IsAlive: true }) before.Leave(touch);
        under?.Enter(touch);
    }

    private void BeginDrag(Touch touch)
    {
        touch.IsDragging = true;
        touch.Dragged = Nearest(touch.Receiver ?? hitTester.FindArea(touch.Start), area => area.TakesDrags);
        if (touch.Dragged is null) return;
        // Dragging a button inside a scrollable list scrolls the list and must not click the button.
        if (touch.Receiver != touch.Dragged && touch.Receiver is { IsAlive: true } pressed)
        {
            touch.Receiver = null;
            pressed.Release(touch, isHere: false);
        }
        touch.Dragged.BeginDrag(touch);
    }

    private void End(Touch touch, bool mayClick)
    {
        touch.IsDown = false;
        var (receiver, dragged) = (touch.Receiver, touch.Dragged);
        (touch.Receiver, touch.Dragged, touch.IsDragging) = (null, null, false);
        if (receiver is { IsAlive: true })
        {
            var isHere = input.Enabled && receiver.IsActive && Taker(touch.Under) == receiver;
            receiver.Release(touch, mayClick && isHere);
        }
        if (dragged is { IsAlive: true }) dragged.EndDrag(touch);
        // The mouse still hovers after its button is released; a finger is gone.
        if (touch.Finger == 0) return;
        touches.Remove(touch);
        if (touch.Under is { IsAlive: true } left) left.Leave(touch);
    }
}
