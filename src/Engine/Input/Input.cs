using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// What fingers, mouse and keyboard do. A window or a test tells it at any time; at the start of the next frame it reaches
/// the foremost taker. Points are pixels of the window, from its upper left corner.
/// </summary>
public sealed class Input
{
    private readonly Game game;
    private readonly Lock gate = new();
    private readonly PointerTracker pointerTracker;
    private readonly HashSet<Key> held = [];
    private readonly HashSet<Key> wentDown = [];
    private readonly HashSet<Key> wentUp = [];
    private List<Action> waiting = [];
    private List<Action> now = [];

    internal Input(Game game)
    {
        this.game = game;
        HitTester = new HitTester(game);
        pointerTracker = new PointerTracker(game, this, HitTester);
        Focus = new Focus(game);
    }

    /// <summary>Off, touches and keys reach nothing, such as behind a cover between two scenes.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>Whether a mouse points at things, and not a finger: the one that did so last.</summary>
    public bool HasMouse { get; private set; } = true;

    /// <summary>Who has the keyboard.</summary>
    public Focus Focus { get; }

    public IClipboard Clipboard { get; set; } = new InMemoryClipboard();

    /// <summary>What lies on the screen now, the mouse included when its button is down.</summary>
    public IEnumerable<Touch> Touches => pointerTracker.Pressed;

    /// <summary>How many touches began in this frame.</summary>
    public int TouchesBegan => pointerTracker.Began;

    /// <summary>A control wants to be heard: "button" when it sinks, "locked" when it can't be used, "bloom" when petals fly.</summary>
    public event Action<string>? Sounded;

    internal HitTester HitTester { get; }

    public void Press(Vector2 point, int finger = 0) => Tell(() =>
    {
        HasMouse = finger == 0;
        pointerTracker.Press(point, finger);
    });

    public void Move(Vector2 point, int finger = 0) => Tell(() =>
    {
        // The mouse also leaves the window when a finger takes its place.
        if (point.X >= 0) HasMouse = finger == 0;
        pointerTracker.Move(point, finger);
    });

    public void Release(Vector2 point, int finger = 0) => Tell(() => pointerTracker.Release(point, finger));

    /// <summary>The system took the finger away, such as for a gesture of its own: the area that had the press gets no click.</summary>
    public void Cancel(int finger = 0) => Tell(() => pointerTracker.Cancel(finger));

    /// <summary>The wheel, by so many notches to the right and upwards.</summary>
    public void Scroll(Vector2 point, Vector2 notches) => Tell(() => pointerTracker.Scroll(point, notches));

    /// <summary>Also while it is held, when the system repeats it.</summary>
    public void KeyDown(Key key) => Tell(() =>
    {
        var again = !held.Add(key);
        if (!Enabled || Focus.TakeForText(key) || !again && Take(key) || Focus.Take(key)) return;
        if (!again) wentDown.Add(key);
    });

    public void KeyUp(Key key) => Tell(() =>
    {
        if (!held.Remove(key)) return;
        Focus.Release(key, mayPress: Enabled);
        if (Enabled) wentUp.Add(key);
    });

    /// <summary>Text that was typed, with all that the system makes of accents and other scripts.</summary>
    public void Type(string text) => Tell(() =>
    {
        if (Enabled) Focus.Type(text);
    });

    /// <summary>Whether the key went down in this frame and no taker took it.</summary>
    public bool WasPressed(Key key) => wentDown.Contains(key);

    public bool WasReleased(Key key) => wentUp.Contains(key);

    public bool IsHeld(Key key) => Enabled && held.Contains(key);

    /// <summary>The foremost area under a point of the window, if nothing lies over it.</summary>
    public TouchArea? FindArea(Vector2 point) => HitTester.FindArea(point);

    /// <summary>
    /// The middle of something that is seen, in pixels of the window: an element of the interface or a thing in the world with a
    /// touch area, by its name or the end of its path ("Menu/play"). What can be touched comes before what can't.
    /// </summary>
    public Vector2? Find(string name) => HitTester.Find(name);

    internal void Sound(string name) => Sounded.Raise(name);

    /// <summary>Another window has the keyboard now: what is pressed would never be let go.</summary>
    internal void ReleaseAll() => Tell(() =>
    {
        held.Clear();
        if (Focus.Control is { } control) control.IsPressedByKey = false;
        pointerTracker.Cancel();
    });

    /// <summary>Hands out what came since the last frame.</summary>
    internal void Handle()
    {
        wentDown.Clear();
        wentUp.Clear();
        pointerTracker.BeginFrame();
        lock (gate) (now, waiting) = (waiting, now);
        if (now.Count > 0) game.Display.IncrementalRenderer.Touch();
        foreach (var happened in now)
        {
            try
            {
                happened();
            }
            catch (Exception exception)
            {
                game.Log.Error(exception, "Input");
            }
        }
        now.Clear();
        pointerTracker.LookAgain();
    }

    private static bool Takes(KeyHandler handler, Key key) =>
        handler.Key == key && handler.IsActive
            && handler.GameObject.FindAbove<Element>() is null or { IsLocked: false, IsTouchable: true, IsSeen: true };

    private void Tell(Action happened)
    {
        lock (gate) waiting.Add(happened);
    }

    /// <summary>Gives a key to the foremost who takes it.</summary>
    private bool Take(Key key)
    {
        var handler = HitTester.Canvases.Select(canvas => canvas.GameObject.AllBelow<KeyHandler>().LastOrDefault(one => Takes(one, key)))
            .FirstOrDefault(one => one is not null) ?? game.Scenes.All<KeyHandler>().LastOrDefault(one => Takes(one, key));
        handler?.Take();
        return handler is not null;
    }
}
