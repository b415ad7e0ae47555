using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// Touch, mouse and keyboard input. The window or a test can report events on any thread; they are processed at the start of the next
/// frame. Points are window pixels from the upper left corner.
/// </summary>
public sealed class Input
{
    /// <summary>
    /// Seconds in which another tap at the same place counts as a repetition. An impatient child does not mean the control that has appeared
    /// there since the first.
    /// </summary>
    public const double RepeatTime = 0.5;

    private readonly Game game;
    private readonly Lock gate = new();
    private readonly PointerTracker pointerTracker;
    private readonly HashSet<Key> held = [];
    private readonly HashSet<Key> wentDown = [];
    private readonly HashSet<Key> wentUp = [];
    private List<Action> queued = [];
    private List<Action> now = [];

    internal Input(Game game)
    {
        this.game = game;
        HitTester = new HitTester(game);
        pointerTracker = new PointerTracker(game, this, HitTester);
        Focus = new Focus(game);
    }

    /// <summary>If false, touches and keys are ignored.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>Whether the last pointer input came from a mouse and not from a finger.</summary>
    public bool HasMouse { get; private set; } = true;

    /// <summary>The keyboard focus.</summary>
    public Focus Focus { get; }

    public IClipboard Clipboard { get; set; } = new InMemoryClipboard();

    /// <summary>Fingers on the screen, and the mouse while its button is down.</summary>
    public IEnumerable<Touch> Touches => pointerTracker.Pressed;

    /// <summary>
    /// Whether a finger, a mouse button, the mouse wheel or a key was used in this frame, even if <see cref="Enabled"/> is false.
    /// </summary>
    public bool WasUsed { get; private set; }

    /// <summary>Where the last touch or click began, in window pixels. Null before the first one.</summary>
    public Vector2? LastPress => pointerTracker.LastPress;

    /// <summary>Number of touches that began in this frame.</summary>
    public int TouchesBegan => pointerTracker.Began;

    /// <summary>
    /// Raised when a control asks for a sound: "button" when pressed, "locked" when it is disabled. Controls of the game can have others.
    /// </summary>
    public event Action<string>? SoundRequested;

    /// <summary>Raised before the events of a frame are processed. A handler can still set <see cref="Enabled"/>.</summary>
    public event Action? Handling;

    internal HitTester HitTester { get; }

    public void Press(Vector2 point, int finger = 0) => Enqueue(() =>
    {
        WasUsed = true;
        HasMouse = finger == 0;
        pointerTracker.Press(point, finger);
    });

    public void Move(Vector2 point, int finger = 0) => Enqueue(() =>
    {
        // The mouse also reports that it left the window when a finger replaces it.
        if (point.X >= 0) HasMouse = finger == 0;
        pointerTracker.Move(point, finger);
    });

    public void Release(Vector2 point, int finger = 0) => Enqueue(() => pointerTracker.Release(point, finger));

    /// <summary>Cancels a touch that the system uses for a gesture of its own. The pressed area gets no click.</summary>
    public void Cancel(int finger = 0) => Enqueue(() => pointerTracker.Cancel(finger));

    /// <summary>
    /// Cancels all touches, because something has opened in front of what they hold. A dragged object is released, a pressed button gets no
    /// click.
    /// </summary>
    public void CancelTouches() => Enqueue(() => pointerTracker.Cancel());

    /// <summary>Scrolls by wheel notches, to the right and upwards.</summary>
    public void Scroll(Vector2 point, Vector2 notches) => Enqueue(() =>
    {
        WasUsed = true;
        pointerTracker.Scroll(point, notches);
    });

    /// <summary>Reports a pressed key, including the repeats while it is held.</summary>
    public void KeyDown(Key key) => Enqueue(() =>
    {
        WasUsed = true;
        var again = !held.Add(key);
        if (!Enabled) return;
        if (!again) wentDown.Add(key);
        if (Focus.TakeForText(key) || !again && Take(key)) return;
        // Full screen hides the title bar. A child may have switched it on by accident, and the game remembers it.
        if (key == Key.Escape && !again) game.Display.FullScreen = false;
        Focus.Press(key);
    });

    public void KeyUp(Key key) => Enqueue(() =>
    {
        if (!held.Remove(key)) return;
        Focus.Release(key, mayPress: Enabled);
        if (Enabled) wentUp.Add(key);
    });

    /// <summary>Reports typed text, after the system has composed accents and other scripts.</summary>
    public void Type(string text) => Enqueue(() =>
    {
        WasUsed = true;
        if (Enabled) Focus.Type(text);
    });

    public bool WasPressed(Key key) => wentDown.Contains(key);

    public bool WasReleased(Key key) => wentUp.Contains(key);

    public bool IsHeld(Key key) => Enabled && held.Contains(key);

    /// <summary>Returns the foremost touch area at a window position, or null if something covers it.</summary>
    public TouchArea? FindArea(Vector2 point) => HitTester.FindArea(point);

    /// <summary>
    /// Returns the centre of a visible element or touchable world object, in window pixels. <paramref name="name"/> is its name or the end
    /// of its path ("Menu/play"). Touchable elements come first.
    /// </summary>
    public Vector2? Find(string name) => HitTester.Find(name);

    /// <summary>Raises <see cref="SoundRequested"/>.</summary>
    public void RequestSound(string name) => SoundRequested.Raise(name);

    /// <summary>
    /// Releases all keys and touches. Called when another window gets the focus, because their release would never be reported.
    /// </summary>
    internal void ReleaseAll() => Enqueue(() =>
    {
        held.Clear();
        if (Focus.Control is { } control) control.IsPressedByKey = false;
        pointerTracker.Cancel();
    });

    /// <summary>Processes the events received since the last frame.</summary>
    internal void Handle()
    {
        Handling.Raise();
        WasUsed = false;
        wentDown.Clear();
        wentUp.Clear();
        pointerTracker.BeginFrame();
        lock (gate) (now, queued) = (queued, now);
        if (now.Count > 0) game.Display.IncrementalRenderer.Touch();
        foreach (var inputEvent in now)
        {
            try
            {
                inputEvent();
            }
            catch (Exception exception)
            {
                game.Log.Error(exception, "Processing an input event failed");
            }
        }
        now.Clear();
        pointerTracker.UpdateHovers();
    }

    private static bool Takes(KeyHandler handler, Key key) =>
        handler.Key == key && handler.IsActive
            && handler.GameObject.FindAbove<Element>() is null or { IsLocked: false, IsTouchable: true, IsVisible: true };

    private void Enqueue(Action inputEvent)
    {
        lock (gate) queued.Add(inputEvent);
    }

    /// <summary>Passes a key to the foremost handler for it. Returns false if there is none.</summary>
    private bool Take(Key key)
    {
        var handler = HitTester.Canvases.Select(canvas => canvas.GameObject.AllBelow<KeyHandler>().LastOrDefault(one => Takes(one, key)))
            .FirstOrDefault(one => one is not null) ?? game.Scenes.All<KeyHandler>().LastOrDefault(one => Takes(one, key));
        handler?.Take();
        return handler is not null;
    }
}
