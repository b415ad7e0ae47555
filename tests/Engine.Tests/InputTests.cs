/*
 * Sends synthetic touches and keys to the game's input and checks which handler reacts, and in
 * which order. Callbacks of buttons, touch areas and key handlers append a word to the shared list
 * heard, which the tests compare with the expected sequence. Input takes effect when a frame runs,
 * so the helpers Press, Release and Tap step the game after each event. Tests that need several
 * events in one frame, or finger numbers, call Input directly and step by themselves.
 */
using System.Numerics;

namespace Pawnhollow.Tests;

public sealed class InputTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly Canvas canvas = new();
    private readonly List<string> heard = [];

    public InputTests()
    {
        // The touch points rely on this camera: the world origin appears at (640, 360) and a unit
        // covers 80 pixels, so an area centred at x = 2 is hit at 640 + 160 = 800.
        game.Add(new Camera());
        game.Add(canvas);
    }

    private Input Input => game.Game.Input;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Button_acts_on_release_unless_finger_slid_off()
    {
        canvas.Add(new Button(icon: "play", clicked: () => heard.Add("played")));
        var middle = Input.Find("play")!.Value;
        Press(middle);
        Assert.Empty(heard);
        Release(middle);
        Assert.Equal(["played"], heard);

        // The second press begins on the button but ends 300 pixels beside it, so the list must
        // not grow.
        Press(middle);
        Input.Move(middle + new Vector2(300, 0));
        Release(middle + new Vector2(300, 0));
        Assert.Equal(["played"], heard);
    }

    /// <summary>
    /// The buttons are centred at x = 640 and 720, so the line halfway between them is 680. The tap
    /// at 676 lies 36 from the left centre and 44 from the right one and goes left; the tap at 686
    /// goes right. The tap at 596 has no neighbour to compete with.
    /// </summary>
    [Fact]
    public void Small_button_accepts_touch_beside_it_but_not_on_neighbour()
    {
        canvas.Add(new Button(icon: "left", clicked: () => heard.Add("left")).At(Anchor.Middle));
        canvas.Add(new Button(icon: "right", clicked: () => heard.Add("right")).At(Anchor.Middle, 80));
        Tap(new Vector2(640 - 44, 360));
        Tap(new Vector2(640 + 36, 360));
        Tap(new Vector2(640 + 40 + 6, 360));
        Assert.Equal(["left", "left", "right"], heard);
    }

    [Fact]
    public void Touch_goes_to_frontmost_area_unless_panel_blocks_it()
    {
        AddArea("board", Area.Box(4, 4));
        AddArea("piece", Area.Circle(0.5f), order: 1);
        Tap(new Vector2(640, 360));
        // This point is 100 pixels, or 1.25 units, from the centre: outside the circle of radius
        // 0.5 but inside the box, which reaches 2 units.
        Tap(new Vector2(740, 360));
        // A solid image swallows the touch without a handler of its own, so the next tap adds
        // nothing. With Touchable off, touches pass through it to the piece again.
        var panel = new Image("panel") { Solid = true };
        canvas.Add(panel);
        Tap(new Vector2(640, 360));
        Assert.Equal(["piece", "board"], heard);
        panel.Touchable = false;
        Tap(new Vector2(640, 360));
        Assert.Equal(["piece", "board", "piece"], heard);
    }

    /// <summary>
    /// The box of "thing" spans x from 560 to 720, that of "other" from 800 to 960. The first
    /// release lies inside "thing" and therefore clicks before the drag ends. The second jumps to
    /// 880 without a move between, so leaving and dragging are both reported within the frame of
    /// the release. Neither area is clicked, because the press and the release hit different ones.
    /// </summary>
    [Fact]
    public void Release_goes_to_pressed_area_and_click_precedes_drag_end()
    {
        var area = AddArea("thing", Area.Box(2, 2));
        AddArea("other", Area.Box(2, 2, new Vector2(3, 0)));
        area.Pressed += _ => heard.Add("press");
        area.Released += _ => heard.Add("release");
        area.DragBegan += _ => heard.Add("drag");
        area.DragEnded += _ => heard.Add("end");
        area.Left += _ => heard.Add("left");
        Press(new Vector2(640, 360));
        Input.Move(new Vector2(670, 360));
        Release(new Vector2(660, 360));
        Assert.Equal(["press", "drag", "release", "thing", "end"], heard);
        heard.Clear();
        Press(new Vector2(640, 360));
        Release(new Vector2(880, 360));
        Assert.Equal(["press", "left", "drag", "release", "end"], heard);
    }

    [Fact]
    public void Double_click_is_counted_and_fingers_act_separately()
    {
        var clicks = new List<int>();
        AddArea("left", Area.Box(2, 2, new Vector2(-2, 0))).Pressed += touch => clicks.Add(touch.Clicks);
        AddArea("right", Area.Box(2, 2, new Vector2(2, 0)));
        Tap(new Vector2(480, 360));
        Tap(new Vector2(482, 360));
        // A third quick tap counts as 1 again, not as 3. The tap after a pause of a second also
        // starts at 1.
        Tap(new Vector2(482, 360));
        game.Wait(1);
        Tap(new Vector2(482, 360));
        Assert.Equal([1, 2, 1, 1], clicks);
        heard.Clear();

        // Both fingers go down before the step, so that one frame sees two touches begin. The
        // numbers 1 and 2 pair each release with its own press.
        Input.Press(new Vector2(480, 360), 1);
        Input.Press(new Vector2(800, 360), 2);
        game.Step();
        Assert.Equal(2, Input.TouchesBegan);
        Input.Release(new Vector2(480, 360), 1);
        Input.Release(new Vector2(800, 360), 2);
        game.Step();
        Assert.Equal(["left", "right"], heard);
    }

    /// <summary>An impatient child taps until it sees an effect. These taps must not press what has just appeared.</summary>
    [Fact]
    public void Repeated_taps_do_not_press_button_that_appears_meanwhile()
    {
        // The first tap puts the close button in the same place. Taps after pauses of 0.1 and 0.2
        // seconds do not click it, but the one after another 0.2 seconds does.
        canvas.Add(new Button(icon: "play", clicked: () => canvas.Add(new Button(icon: "close", clicked: () => heard.Add("closed")))));
        var place = Input.Find("play")!.Value;
        foreach (var pause in (double[])[0.1, 0.2, 0.2])
        {
            Tap(place);
            game.Wait(pause);
        }
        Assert.Empty(heard);
        Tap(place);
        Assert.Equal(["closed"], heard);
    }

    [Fact]
    public void Disabled_input_and_locked_group_ignore_touches()
    {
        var group = new Group { new Button(icon: "play", clicked: () => heard.Add("played")) };
        canvas.Add(group);
        var middle = Input.Find("play")!.Value;
        Input.Enabled = false;
        Tap(middle);
        // Input is enabled again before the group is locked, so that each of the two barriers has
        // to stop a tap on its own.
        Input.Enabled = true;
        group.Locked = true;
        Tap(middle);
        Assert.Empty(heard);
        group.Locked = false;
        Tap(middle);
        Assert.Equal(["played"], heard);
    }

    [Fact]
    public void Lost_window_focus_releases_touch_and_keys_without_click()
    {
        canvas.Add(new Button(icon: "play", clicked: () => heard.Add("played")));
        Press(Input.Find("play")!.Value);
        Input.KeyDown(Key.LeftShift);
        game.Game.SetFocused(false);
        game.Step();
        // The loss of focus has already ended the touch, so this release finds no press that it
        // could turn into a click.
        Release(Input.Find("play")!.Value);
        Assert.Empty(heard);
        Assert.False(Input.IsHeld(Key.LeftShift));
    }

    [Fact]
    public void Cancelled_touch_has_no_effect_until_next_press()
    {
        var area = AddArea("thing", Area.Box(2, 2));
        Input.Press(new Vector2(640, 360), 1);
        game.Step();
        game.Game.SetFocused(false);
        game.Step();
        Input.Move(new Vector2(642, 360), 1);
        Input.Release(new Vector2(642, 360), 1);
        game.Step();
        Assert.False(area.IsHovered);
        Assert.Empty(heard);

        // The release event of the first press is lost.
        Input.Press(new Vector2(640, 360), 1);
        // Finger 1 goes down twice with no release between. The single release that follows must
        // give exactly one click and leave the area neither held nor hovered.
        Input.Press(new Vector2(640, 360), 1);
        game.Step();
        Input.Release(new Vector2(640, 360), 1);
        game.Step();
        Assert.Equal((false, false), (area.IsHeld, area.IsHovered));
        Assert.Equal(["thing"], heard);
    }

    [Fact]
    public void Escape_is_handled_by_frontmost_handler_only()
    {
        // The dialog is created first but added to the canvas last, which puts it in front. Once
        // it is destroyed, the same key reaches the screen behind it.
        var dialog = new Group().With(new KeyHandler(Key.Escape, () => heard.Add("dialog")));
        canvas.Add(new Group().With(new KeyHandler(Key.Escape, () => heard.Add("screen"))));
        canvas.Add(dialog);
        PressEscape();
        game.RunOnMainThread(dialog.GameObject.Destroy);
        PressEscape();
        Assert.Equal(["dialog", "screen"], heard);
    }

    /// <summary>A child has hit F11. The parent finds no title bar to close the window, and the next start fills the screen again.</summary>
    [Fact]
    public void Escape_leaves_full_screen_if_nothing_else_takes_it()
    {
        game.Game.Display.FullScreen = true;
        // A handler without an action still takes the key, so the game stays in full screen until
        // the dialog is gone.
        var dialog = new Group().With(new KeyHandler(Key.Escape));
        canvas.Add(dialog);
        PressEscape();
        Assert.True(game.Game.Display.FullScreen);
        game.RunOnMainThread(dialog.GameObject.Destroy);
        PressEscape();
        Assert.False(game.Game.Display.FullScreen);
    }

    [Fact]
    public void Key_released_during_disabled_input_releases_button()
    {
        canvas.Add(new Button(icon: "play", clicked: () => heard.Add("played")));
        game.Press(Key.Tab);
        game.Wait(0.5);
        // Both pictures are taken after a pause, when the look of the button has settled. A
        // difference of 0 shows that it does not stay pressed, although its key went up while
        // input was disabled.
        using var before = game.TakeSnapshot();
        Input.KeyDown(Key.Enter);
        game.Wait(0.5);
        Input.Enabled = false;
        Input.KeyUp(Key.Enter);
        game.Step();
        Input.Enabled = true;
        game.Wait(0.5);
        using var after = game.TakeSnapshot();
        Assert.Equal(0, before.Difference(after));
        Assert.Empty(heard);
    }

    /// <summary>
    /// Clicks add the name to heard. Where areas overlap, the higher order wins, as with the piece
    /// (1) above the board (0). The area is returned so that a test can listen to more of its
    /// events.
    /// </summary>
    private TouchArea AddArea(string name, Area shape, int order = 0)
    {
        var area = new TouchArea(shape) { Order = order };
        area.Clicked += _ => heard.Add(name);
        game.Add(new GameObject(name, area));
        return area;
    }

    private void PressEscape()
    {
        // The step comes between down and up, so that a frame runs while the key is held.
        Input.KeyDown(Key.Escape);
        game.Step();
        Input.KeyUp(Key.Escape);
    }

    private void Tap(Vector2 point)
    {
        Press(point);
        Release(point);
    }

    private void Press(Vector2 point)
    {
        Input.Press(point);
        game.Step();
    }

    private void Release(Vector2 point)
    {
        Input.Release(point);
        game.Step();
    }
}
