using System.Numerics;

namespace Pawnhollow.Tests;

public sealed class ControlTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly Canvas canvas = new();
    private readonly List<string> heard = [];

    public ControlTests() => game.Add(canvas);

    private Input Input => game.Game.Input;

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void RemoveAllClicked_keeps_handler_from_constructor()
    {
        var button = Add(new Button(icon: "play", clicked: () => heard.Add("built")));
        button.Clicked += () => heard.Add("added");
        game.Tap("play");
        button.RemoveAllClicked();
        game.Tap("play");
        Assert.Equal(["built", "added", "built"], heard);
    }

    [Fact]
    public void Controls_raise_change_once_and_SetQuietly_raises_none()
    {
        var toggle = Add(new Toggle(changed: on => heard.Add($"toggle {on}"), name: "toggle").At(Anchor.TopLeft, 100, 100));
        var slider = Add(new Slider(1, 0, 10, value => heard.Add($"slider {value}"), "slider").At(Anchor.Middle));
        var choice = Add(new DropDown(["red", "green"], 0, chosen => heard.Add($"choice {chosen}"), "choice")
            .At(Anchor.BottomLeft, 100, 100));
        game.Tap("toggle");
        toggle.Value = true;
        toggle.SetQuietly(false);
        game.Tap("slider");
        slider.Value = 5;
        slider.Value = 12;
        slider.SetQuietly(3);
        game.Tap("choice");
        game.Tap("green");
        choice.SetQuietly(0);
        choice.Value = 0;
        Assert.Equal(["toggle True", "slider 5", "slider 10", "choice 1"], heard);
        Assert.Equal((false, 3f, "red"), (toggle.Value, slider.Value, choice.Chosen));
    }

    /// <summary>Enter in the first field opens a page that focuses the second. A user who holds the key has not read it.</summary>
    [Fact]
    public void Held_Enter_leaves_only_one_text_field()
    {
        var (first, second) = (Add(new TextField(name: "first")), Add(new TextField(name: "second")));
        first.Ended += _ => second.Select();
        game.RunOnMainThread(first.Select);
        for (var repeats = 0; repeats < 3; repeats++)
        {
            Input.KeyDown(Key.Enter);
            game.Step();
        }
        Assert.True(second.IsFocused);
    }

    [Fact]
    public void ToggleGroup_keeps_one_toggle_on_and_reports_changes()
    {
        var group = new ToggleGroup();
        foreach (var name in new[] { "a", "b", "c" })
        {
            Add(new Toggle(isOn: name != "b", changed: on => heard.Add($"{name} {on}"), name: name) { Group = group }
                .At(Anchor.Left, 200 * (name[0] - 'a' + 1)));
        }
        Assert.Equal(["a False"], heard);
        game.Tap("b");
        game.Tap("b");
        Assert.Equal(["a False", "c False", "b True"], heard);
    }

    [Fact]
    public void TabView_shows_one_page_and_its_tab_in_front()
    {
        var tabView = Add(new TabView
        {
            { "Pieces", new Button(icon: "piece") },
            { "Items", new Button(icon: "bag") },
            { "Settings", "settings", new Toggle() },
        });
        tabView.Changed += page => heard.Add($"{page}");
        Assert.Null(Input.Find("bag"));
        game.Tap("Items");
        Assert.NotNull(Input.Find("bag"));
        Assert.Null(Input.Find("piece"));
        using var picture = game.TakeSnapshot();
        // The selected tab covers the panel's edge below it.
        Assert.NotEqual(ColourBelow(tabView.Tabs[0]), ColourBelow(tabView.Tabs[1]));
        tabView.Chosen = 2;
        Assert.Equal(["1", "2"], heard);

        SkiaSharp.SKColor ColourBelow(Toggle tab) => picture[(int)tab.ScreenPosition.X, 92];
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    [InlineData(1680, 720)]
    public void TabView_with_more_tabs_than_fit_shows_each_after_drag(int width, int height)
    {
        game.Game.Display.Resize(width, height);
        var tabView = new TabView();
        for (var i = 0; i < 16; i++) tabView.Add(i == 3 ? "A class with a name that is longer than a window" : $"Class {i}", new Group());
        Add(tabView.Fill(28, 0, 28, 0));
        game.Wait(0.1);
        var end = new Vector2(100, 60);
        for (var drags = 0; drags < 20 && Input.Find("Class 15") is null; drags++) game.Drag(end with { X = width - 100 }, end);
        game.Wait(1);
        game.Tap("Class 15");
        Assert.Equal(15, tabView.Chosen);
        tabView.Chosen = 0;
        game.Wait(0.1);
        Assert.NotNull(Input.Find("Class 0"));
    }

    [Fact]
    public void TextField_supports_typing_selection_clipboard_and_limit()
    {
        var field = Add(new TextField(hint: "name", changed: heard.Add) { CharacterLimit = 8 });
        Input.Type("nobody listens");
        game.Tap("name");
        Assert.True(Input.Focus.WantsText);
        Input.Type("Ada é");
        Press(Key.Backspace, Key.Left, Key.Delete);
        Assert.Equal(["Ada é", "Ada ", "Ada"], heard);
        Hold(Key.LeftControl, Key.A, Key.C);
        Press(Key.End);
        Hold(Key.LeftControl, Key.V, Key.V);
        Assert.Equal("AdaAdaAd", field.Value);
        Hold(Key.LeftControl, Key.A);
        // The family emoji is a single character of 11 UTF-16 units. It exceeds the limit, so it is left out as a whole.
        Input.Type("Ada\U0001F469\u200D\U0001F469\u200D\U0001F467\u200D\U0001F466");
        game.Step();
        Assert.Equal("Ada", field.Value);

        var ended = "";
        field.Ended += text => ended = text;
        field.Locked = true;
        Input.Type("x");
        game.Step();
        field.Value = "Set by code";
        field.Locked = false;
        Press(Key.Enter);
        Assert.Equal("Set by code", ended);
        Assert.False(Input.Focus.WantsText);
    }

    /// <summary>A heart, a flag and a thumb with a skin tone. Each consists of several code points, some of them invisible.</summary>
    [Theory]
    [InlineData("\u2764\uFE0F")]
    [InlineData("\U0001F1EB\U0001F1EE")]
    [InlineData("\U0001F44D\U0001F3FD")]
    public void TextField_deletes_whole_emoji_with_one_key(string emoji)
    {
        var field = Add(new TextField(name: "words"));
        game.Tap("words");
        Input.Type($"Hi{emoji}{emoji}");
        Press(Key.Backspace);
        Assert.Equal($"Hi{emoji}", field.Value);
        Press(Key.Left, Key.Delete);
        Assert.Equal("Hi", field.Value);
    }

    /// <summary>A teacher copies first name and surname from the class list.</summary>
    [Theory]
    [InlineData("Ada\tBerg\r\n")]
    [InlineData("\tAda\r\nBerg")]
    public void TextField_pastes_spreadsheet_cells_as_separate_words(string cells)
    {
        var field = Add(new TextField(name: "name"));
        game.Tap("name");
        Input.Clipboard.Text = cells;
        Hold(Key.LeftControl, Key.V);
        Assert.Equal("Ada Berg", field.Value);
    }

    /// <summary>Windows reports AltGr as left Ctrl and right Alt. An Irish keyboard types "á" with AltGr+A.</summary>
    [Fact]
    public void TextField_keeps_text_when_AltGr_types_a_letter()
    {
        var field = Add(new TextField(name: "name"));
        game.Tap("name");
        Input.Type("Se");
        Input.KeyDown(Key.LeftControl);
        Hold(Key.RightAlt, Key.A);
        Input.KeyUp(Key.LeftControl);
        Input.Type("án");
        game.Step();
        Assert.Equal("Seán", field.Value);
    }

    [Fact]
    public void TextField_word_ends_at_line_break()
    {
        var field = Add(new TextField(name: "words") { IsLong = true });
        game.Tap("words");
        Input.Type("More crabs\nplease");
        Hold(Key.LeftControl, Key.Backspace);
        Assert.Equal("More crabs\n", field.Value);
        Press(Key.Up, Key.Home);
        Hold(Key.LeftControl, Key.Right, Key.Right);
        Input.Type("Thanks!");
        game.Step();
        Assert.Equal("More crabs\nThanks!", field.Value);
    }

    /// <summary>A parent has written a letter, goes to the button with Tab and returns to add a word. The next key must not replace the letter.</summary>
    [Fact]
    public void TextField_with_many_lines_keeps_caret_after_tab()
    {
        var field = Add(new TextField(name: "words") { IsLong = true });
        Add(new Button(icon: "next").At(Anchor.Bottom));
        game.Tap("words");
        Input.Type("More crabs");
        Press(Key.Tab);
        Assert.False(field.IsFocused);
        Press(Key.Tab);
        Input.Type("!");
        game.Step();
        Assert.Equal("More crabs!", field.Value);
    }

    /// <summary>The second name is Hebrew, which is read from right to left.</summary>
    [Theory]
    [InlineData("Ada")]
    [InlineData("\u05E2\u05D3\u05D4")]
    public void TextField_goes_to_start_and_end_in_reading_direction(string name)
    {
        var field = Add(new TextField(name: "name"));
        game.Tap("name");
        Input.Type(name);
        Press(Key.Home);
        Input.Type("1");
        Press(Key.End);
        Input.Type("2");
        game.Step();
        Assert.Equal($"1{name}2", field.Value);
    }

    /// <summary>A child taps the button before it has typed the whole name.</summary>
    [Fact]
    public void TextField_keeps_keyboard_when_locked_button_is_tapped()
    {
        var field = Add(new TextField(name: "name"));
        Add(new Button(icon: "next") { Locked = true }.At(Anchor.Bottom));
        game.Tap("name");
        Input.Type("An");
        game.Tap("next");
        Input.Type("na");
        game.Step();
        Assert.Equal("Anna", field.Value);
    }

    /// <summary>A parental gate opens over a half-typed name, and the adult answers it with the keyboard.</summary>
    [Fact]
    public void TextField_covered_by_dialog_leaves_keys_to_it()
    {
        var field = Add(new TextField(name: "name"));
        var dialog = new Canvas("Dialog", order: 1) { new Group("Page").With(new TouchArea(), new KeyHandler(Key.Digit1, () => heard.Add("1"))).Fill() };
        game.Tap("name");
        Input.Type("An");
        game.Step();
        game.Add(dialog.GameObject);
        Press(Key.Digit1);
        Input.Type("1");
        game.Step();
        Assert.Equal(("An", "1"), (field.Value, string.Concat(heard)));
        game.RunOnMainThread(dialog.GameObject.Destroy);
        Input.Type("na");
        game.Step();
        Assert.Equal("Anna", field.Value);
    }

    [Fact]
    public void Centred_TextField_puts_caret_where_it_is_touched()
    {
        var field = Add(new TextField("77", name: "age") { IsCentred = true });
        game.Tap("age");
        Input.Type("1");
        game.Step();
        Assert.Equal("717", field.Value);
    }

    [Fact]
    public void Multiline_TextField_wraps_text_and_moves_caret_by_line()
    {
        var field = Add(new TextField(name: "words") { IsLong = true }.Sized(300, 172));
        game.Tap("words");
        Input.Type("The knight is wonderful. A longer beach would be lovely");
        Press(Key.Enter);
        Input.Type("Yes!");
        game.SavePicture("many-words");
        Press(Key.Up, Key.Home);
        Input.Type("<");
        Press(Key.Up, Key.End);
        Input.Type(">");
        Press(Key.Down, Key.Down, Key.Down, Key.Down);
        Input.Type("?");
        game.Step();
        Assert.Equal("The knight is wonderful. A longer beach> <would be lovely\nYes!?", field.Value);
        Press(Key.Up, Key.Up, Key.Up, Key.Up, Key.Up);
        Input.Type("\u201C");
        game.SavePicture("many-words-above");
        game.Tap(game.Game.Input.Find("words")!.Value - new System.Numerics.Vector2(126, 0));
        Hold(Key.LeftShift, Key.Down);
        Press(Key.Delete);
        Assert.Equal("\u201CThe knight is longer beach> <would be lovely\nYes!?", field.Value);
        Hold(Key.LeftControl, Key.Home, Key.End);
        Input.Type("\u201D");
        game.Step();
        Assert.EndsWith("Yes!?\u201D", field.Value, StringComparison.Ordinal);
    }

    /// <summary>A parent replaces a misspelt word in a long text. In the middle of the field is the second word.</summary>
    [Fact]
    public void Multiline_TextField_selects_word_on_double_click()
    {
        var field = Add(new TextField("More crebs please", name: "words") { IsLong = true }.Sized(300, 172));
        game.Tap("words");
        game.Tap("words");
        Input.Type("crabs");
        game.Step();
        Assert.Equal("More crabs please", field.Value);
    }

    [Fact]
    public void Keyboard_focus_moves_between_controls_not_behind_dialog()
    {
        Add(new Row(60)
        {
            new Button(icon: "left", clicked: () => heard.Add("left")),
            new Button(icon: "lock") { Locked = true },
            new Button(icon: "right", clicked: () => heard.Add("right")),
        });
        Add(new Button(icon: "up", clicked: () => heard.Add("up")).At(Anchor.Top, 0, 28));
        Press(Key.Tab, Key.Enter, Key.Right, Key.Space, Key.Up, Key.Enter, Key.Tab, Key.Enter);
        Assert.Equal(["left", "right", "up", "left"], heard);
        heard.Clear();
        Add(new DimLayer()).Add(new Button(icon: "check", clicked: () => heard.Add("check")));
        Press(Key.Tab, Key.Enter, Key.Tab, Key.Enter);
        Assert.Equal(["check", "check"], heard);
    }

    /// <summary>A parent taps the name, types it, and goes on with Tab to the age.</summary>
    [Fact]
    public void Tab_leads_from_tapped_text_field_to_next()
    {
        var (name, age) = (new TextField(name: "name"), new TextField("6", name: "age"));
        Add(new Column(60) { name, age });
        game.Tap("name");
        game.Game.Input.Type("Ada");
        Press(Key.Tab);
        game.Game.Input.Type("7");
        game.Step();
        Assert.Equal(("Ada", "7"), (name.Value, age.Value));
    }

    [Fact]
    public void ScrollArea_keeps_momentum_bounces_back_and_clicks_nothing()
    {
        var lines = new Column(10);
        for (var i = 0; i < 30; i++) lines.Add(new Button(text: $"Line {i}", clicked: () => heard.Add("pressed")));
        var area = Add(new ScrollArea(lines));
        game.Step();
        Assert.Equal((1f, 30 * 78 + 29 * 10 - 720f), (area.Position, area.Range));
        Drag(new Vector2(600, 500), new Vector2(0, -40), 5);
        var dragged = area.Offset;
        Assert.InRange(dragged, 200, 245);
        game.Wait(0.5);
        Assert.InRange(area.Offset, dragged + 100, area.Range);
        game.Wait(3);
        area.Position = 1;
        Drag(new Vector2(600, 200), new Vector2(0, 40), 5);
        Assert.InRange(area.Offset, -100, -50);
        game.Wait(1);
        Assert.Equal(0, area.Offset);
        Assert.Empty(heard);
        Input.Scroll(new Vector2(600, 300), new Vector2(0, -100));
        game.Step();
        Assert.Equal(0, area.Position);
    }

    /// <summary>Children don't hold a finger still. A long list takes the drag, but one that fits has no use for it.</summary>
    [Theory]
    [InlineData(3, 1)]
    [InlineData(30, 0)]
    public void Button_in_list_that_fits_is_clicked_by_sliding_finger(int count, int clicks)
    {
        var lines = new Column(10);
        for (var i = 0; i < count; i++) lines.Add(new Button(text: $"Line {i}", clicked: () => heard.Add("pressed")));
        Add(new ScrollArea(lines));
        game.Step();
        game.Drag(game.Game.Input.Find("Line 1")!.Value, game.Game.Input.Find("Line 1")!.Value + new Vector2(10, 20));
        Assert.Equal(clicks, heard.Count);
    }

    /// <summary>Children also rest their other hand on a touchscreen.</summary>
    [Fact]
    public void ScrollArea_keeps_following_first_finger_despite_second_one()
    {
        var area = Add(new ScrollArea(new Group().Sized(100, 5000)));
        game.Step();
        Input.Press(new Vector2(600, 600), 1);
        Input.Move(new Vector2(600, 500), 1);
        Input.Press(new Vector2(300, 600), 2);
        Input.Move(new Vector2(300, 550), 2);
        Input.Release(new Vector2(300, 550), 2);
        game.Step();
        Input.Move(new Vector2(600, 400), 1);
        game.Step();
        Assert.Equal(200, area.Offset);
    }

    [Fact]
    public void ScrollBar_with_steps_stops_at_nearest_one()
    {
        var area = Add(new ScrollArea(new Group().Sized(100, 5000)));
        area.Bar!.Steps = 3;
        game.Step();
        Drag(new Vector2(1269, 300), new Vector2(0, 1), 1);
        Assert.Equal(0.5f, area.Position);
    }

    /// <summary>Positive notches mean right and up. The content moves against them. A wheel without tilt also scrolls sideways.</summary>
    [Theory]
    [InlineData(false, 0, -1, 80)]
    [InlineData(true, 1, 0, 80)]
    [InlineData(true, 3, 0, 240)]
    [InlineData(true, 0, -1, 80)]
    [InlineData(true, -1, 0, 0)]
    public void ScrollArea_follows_wheel_touchpad_and_tilted_wheel(bool isSideways, float x, float y, float expected)
    {
        var area = Add(new ScrollArea(new Group().Sized(5000, 5000), isSideways));
        game.Step();
        Input.Scroll(new Vector2(600, 300), new Vector2(x, y));
        game.Step();
        Assert.Equal(expected, area.Offset);
    }

    [Fact]
    public void Layouts_follow_added_removed_resized_and_moved_elements()
    {
        var a = new Group("a").At(Anchor.Middle).Sized(100, 50);
        var b = new Group("b").At(Anchor.Middle).Sized(60, 80);
        var rest = new Group("rest");
        var row = Add(new Row(10) { a, rest, b }.Wide(500));
        game.Step();
        Assert.Equal("0+100 110+320 440+60", Places(row));
        Assert.Equal(80, row.Height);

        game.RunOnMainThread(a.GameObject.Destroy);
        b.GameObject.SiblingIndex = 0;
        game.Step();
        Assert.Equal("0+60 70+430", Places(row));
        b.Width = 160;
        rest.GameObject.Active = false;
        row.Add(new Group("c").At(Anchor.Middle).Sized(40, 40));
        row.LayoutNow();
        Assert.Equal("145+160 315+40", Places(row));

        var grid = Add(new Grid(gap: 10).Wide(330).Aligned(Anchor.TopLeft));
        for (var i = 0; i < 7; i++) grid.Add(new Group().At(Anchor.Middle).Sized(100, 40));
        game.Step();
        Assert.Equal((140f, "0+100 110+100 220+100 0+100 110+100 220+100 0+100"), (grid.Height, Places(grid)));

        static string Places(Layout layout) => string.Join(' ', layout.Elements
            .Select(one => $"{one.AnchoredPosition.X - one.Width * one.Pivot.X:0}+{one.Width:0}"));
    }

    private T Add<T>(T element) where T : Element
    {
        game.RunOnMainThread(() => canvas.Add(element));
        return element;
    }

    private void Press(params Key[] keys)
    {
        foreach (var key in keys)
        {
            Input.KeyDown(key);
            Input.KeyUp(key);
            game.Step();
        }
    }

    private void Hold(Key held, params Key[] keys)
    {
        Input.KeyDown(held);
        Press(keys);
        Input.KeyUp(held);
        game.Step();
    }

    private void Drag(Vector2 point, Vector2 step, int steps)
    {
        Input.Press(point);
        for (var i = 0; i < steps; i++)
        {
            game.Step();
            Input.Move(point += step);
        }
        game.Step();
        Input.Release(point);
        game.Step();
    }
}
