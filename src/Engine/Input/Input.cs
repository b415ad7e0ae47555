using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// What fingers, mouse and keyboard do. A window or a test tells it at any time; at the start of the next frame it reaches
/// the foremost taker. Points are pixels of the window, from its upper left corner.
/// </summary>
public sealed class Input
{
    private const double DoubleClickTime = 0.35;

    /// <summary>In canvas units: a child's finger never lies quite still.</summary>
    private const float DragStart = 12;

    private readonly Game game;
    private readonly Lock gate = new();
    private readonly Handlers<string> sounded = new();
    private readonly HashSet<Key> held = [];
    private readonly HashSet<Key> wentDown = [];
    private readonly HashSet<Key> wentUp = [];
    private readonly List<Touch> touches = [];
    private readonly List<TouchArea> areas = [];
    private List<Action> waiting = [];
    private List<Action> now = [];
    private List<Canvas>? canvases;
    private (Vector2 Position, double Time, int Clicks) lastPress;

    internal Input(Game game)
    {
        this.game = game;
        Focus = new Focus(game);
    }

    /// <summary>Off, nobody hears of touches and keys, such as behind a cover between two scenes.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>Who has the keyboard.</summary>
    public Focus Focus { get; }

    public IClipboard Clipboard { get; set; } = new OwnClipboard();

    /// <summary>What lies on the screen now, the mouse included when its button is down.</summary>
    public IEnumerable<Touch> Touches => touches.Where(touch => touch.IsDown);

    /// <summary>How many touches began in this frame.</summary>
    public int TouchesBegan { get; private set; }

    /// <summary>A control wants to be heard: "button" when it sinks, "locked" when it can't be used, "bloom" when petals fly.</summary>
    public event Action<string> Sounded { add => sounded.Add(value); remove => sounded.Remove(value); }

    public void Press(Vector2 point, int finger = 0) => Tell(() => HandlePress(point, finger));

    public void Move(Vector2 point, int finger = 0) => Tell(() => HandleMove(Find(finger, point), point));

    public void Release(Vector2 point, int finger = 0) => Tell(() => HandleRelease(point, finger));

    /// <summary>The system took the finger away, such as for a gesture of its own: whoever had the press loses it without a click.</summary>
    public void Cancel(int finger = 0) => Tell(() =>
    {
        if (touches.Find(touch => touch.Finger == finger) is { IsDown: true } touch) End(touch, false);
    });

    /// <summary>The wheel, by so many notches to the right and upwards.</summary>
    public void Scroll(Vector2 point, Vector2 notches) => Tell(() =>
    {
        if (Nearest(FindArea(point), area => area.TakesWheel) is { } taker) taker.Scroll(notches);
    });

    /// <summary>Also while it is held, when the system repeats it.</summary>
    public void KeyDown(Key key) => Tell(() =>
    {
        var again = !held.Add(key);
        if (!Enabled || Focus.TakeForText(key) || !again && TakeKey(key) || Focus.Take(key)) return;
        if (!again) wentDown.Add(key);
    });

    public void KeyUp(Key key) => Tell(() =>
    {
        if (!held.Remove(key) || !Enabled) return;
        Focus.Release(key);
        wentUp.Add(key);
    });

    /// <summary>Text that was typed, with all that the system makes of accents and other scripts.</summary>
    public void Type(string text) => Tell(() =>
    {
        if (Enabled) Focus.Type(text);
    });

    /// <summary>Whether the key went down in this frame and nobody took it.</summary>
    public bool WentDown(Key key) => wentDown.Contains(key);

    public bool WentUp(Key key) => wentUp.Contains(key);

    public bool IsHeld(Key key) => Enabled && held.Contains(key);

    /// <summary>The foremost area under a point of the window, if nothing lies over it.</summary>
    public TouchArea? FindArea(Vector2 point)
    {
        if (FindElement(point) is { } element) return element.Taker;
        if (game.Display.Camera is not { } camera) return null;
        var world = camera.ToWorld(point);
        TouchArea? found = null;
        foreach (var area in areas)
        {
            if (area.Shape is null || !area.Contains(world)) continue;
            if (found is null || area.Order > found.Order || area.Order == found.Order && area.Thing.WorldPosition.Y <= found.Thing.WorldPosition.Y) found = area;
        }
        return found;
    }

    /// <summary>
    /// The middle of something that is seen, in pixels of the window: an element of the interface or a thing in the world with a
    /// touch area, by its name or the end of its path ("Menu/play"). What can be touched comes before what can't.
    /// </summary>
    public Vector2? Find(string name)
    {
        var inInterface = Canvases.SelectMany(canvas => canvas.Thing.AllBelow<Element>().Reverse()).Where(element => IsNamed(element.Thing, name) && element.IsSeen)
            .OrderBy(element => element.Thing.Find<TouchArea>() is null).FirstOrDefault();
        return inInterface?.ScreenPosition
            ?? areas.Where(area => area.Shape is not null && IsNamed(area.Thing, name)).MaxBy(area => area.Order)?.ScreenPosition;
    }

    /// <summary>The foremost element that takes touches at a point of the window or keeps them from the world.</summary>
    internal Element? FindElement(Vector2 point)
    {
        for (var i = 0; i < Canvases.Count; i++)
        {
            if (Canvases[i].Hit(point) is { } found) return found;
        }
        return null;
    }

    internal void Sound(string name) => sounded.Raise(name);

    internal void Add(TouchArea area) => areas.Add(area);

    internal void Remove(TouchArea area) => areas.Remove(area);

    /// <summary>Another window has the keyboard now: what is pressed would never be let go.</summary>
    internal void LetGo() => Tell(() =>
    {
        held.Clear();
        if (Focus.Control is { } control) control.IsPressedByKey = false;
        foreach (var touch in touches.ToArray())
        {
            if (touch.IsDown) End(touch, false);
        }
    });

    /// <summary>Hands out what came since the last frame.</summary>
    internal void Handle()
    {
        wentDown.Clear();
        wentUp.Clear();
        TouchesBegan = 0;
        lock (gate) (now, waiting) = (waiting, now);
        foreach (var happened in now)
        {
            try
            {
                happened();
            }
            catch (Exception exception)
            {
                game.Log.Fail(exception, "Input");
            }
        }
        now.Clear();
        // What moves under a finger that lies still is entered and left too.
        for (var i = touches.Count - 1; i >= 0 && i < touches.Count; i--) Look(touches[i]);
    }

    /// <summary>The canvases from front to back, in the order in which they are drawn.</summary>
    internal IReadOnlyList<Canvas> Canvases => canvases ??= [.. game.Scenes.Loaded.Prepend(game.Scenes.Home)
        .SelectMany(scene => scene.All<Canvas>()).Where(canvas => canvas.IsOn).OrderBy(canvas => canvas.Order).Reverse()];

    /// <summary>One came, went or changed its order.</summary>
    internal void ForgetCanvases() => canvases = null;

    private static bool IsNamed(Thing thing, string name) => thing.Name == name || thing.Path.EndsWith("/" + name, StringComparison.Ordinal);

    private static TouchArea? Nearest(TouchArea? area, Func<TouchArea, bool> wanted)
    {
        for (var thing = area?.Thing; thing is not null; thing = thing.Parent)
        {
            if (thing.Find<TouchArea>() is { IsActive: true } found && wanted(found)) return found;
        }
        return null;
    }

    private void Tell(Action happened)
    {
        lock (gate) waiting.Add(happened);
    }

    private Touch Find(int finger, Vector2 point)
    {
        if (touches.Find(touch => touch.Finger == finger) is { } known) return known;
        var added = new Touch(game, finger, point);
        touches.Add(added);
        return added;
    }

    private void Look(Touch touch)
    {
        var under = Enabled ? FindArea(touch.Position) : null;
        if (under == touch.Under) return;
        var before = touch.Under;
        touch.Under = under;
        if (before is { IsAlive: true }) before.Leave(touch);
        under?.Enter(touch);
    }

    private void HandlePress(Vector2 point, int finger)
    {
        var touch = Find(finger, point);
        if (touch.IsDown) End(touch, false);
        touch.Position = touch.Start = point;
        touch.Delta = default;
        touch.PressedAt = game.Clock.RealTime;
        touch.IsDown = true;
        touch.Clicks = lastPress.Clicks == 1 && touch.PressedAt - lastPress.Time < DoubleClickTime
            && Vector2.Distance(point, lastPress.Position) < 2 * DragStart * game.Display.CanvasScale ? 2 : 1;
        lastPress = (point, touch.PressedAt, touch.Clicks);
        TouchesBegan++;
        Look(touch);
        if (!Enabled) return;
        touch.Taker = Nearest(touch.Under, area => area.TakesPresses);
        Focus.Touch(touch.Taker);
        touch.Taker?.Press(touch);
    }

    private void HandleMove(Touch touch, Vector2 point)
    {
        touch.Delta = point - touch.Position;
        touch.Position = point;
        Look(touch);
        if (!touch.IsDown || !Enabled) return;
        if (!touch.IsDragging && Vector2.Distance(point, touch.Start) >= DragStart * game.Display.CanvasScale) BeginDrag(touch);
        if (touch.Dragged is { IsAlive: true } dragged) dragged.Drag(touch);
    }

    private void BeginDrag(Touch touch)
    {
        touch.IsDragging = true;
        touch.Dragged = Nearest(touch.Taker ?? FindArea(touch.Start), area => area.TakesDrags);
        if (touch.Dragged is null) return;
        // Who scrolls a list by a button that lies in it does not want to press that button.
        if (touch.Taker != touch.Dragged && touch.Taker is { IsAlive: true } pressed)
        {
            touch.Taker = null;
            pressed.Release(touch, false);
        }
        touch.Dragged.BeginDrag(touch);
    }

    private void HandleRelease(Vector2 point, int finger)
    {
        var touch = Find(finger, point);
        if (touch.IsDown)
        {
            if (touch.Position != point) HandleMove(touch, point);
            else Look(touch);
            End(touch, true);
        }
    }

    private void End(Touch touch, bool mayClick)
    {
        touch.IsDown = false;
        var (taker, dragged) = (touch.Taker, touch.Dragged);
        (touch.Taker, touch.Dragged, touch.IsDragging) = (null, null, false);
        if (taker is { IsAlive: true })
            taker.Release(touch, mayClick && Enabled && taker.IsActive && Nearest(touch.Under, area => area.TakesPresses) == taker);
        if (dragged is { IsAlive: true }) dragged.EndDrag(touch);
        if (touch.Finger == 0) return;
        touches.Remove(touch);
        if (touch.Under is { IsAlive: true } left) left.Leave(touch);
    }

    private bool TakeKey(Key key)
    {
        foreach (var canvas in Canvases)
        {
            if (canvas.Thing.AllBelow<KeyTaker>().LastOrDefault(taker => Takes(taker, key)) is not { } foremost) continue;
            foremost.Take();
            return true;
        }
        if (game.Scenes.All<KeyTaker>().LastOrDefault(taker => Takes(taker, key)) is not { } other) return false;
        other.Take();
        return true;
    }

    private static bool Takes(KeyTaker taker, Key key) =>
        taker.Key == key && taker.IsActive && taker.Thing.FindAbove<Element>() is null or { IsLocked: false, IsTouchable: true };
}
