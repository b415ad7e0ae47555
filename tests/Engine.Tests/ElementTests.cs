/*
 * Tests layout, text and movement of user interface elements on a Canvas inside a running
 * TestGame. xUnit makes a new instance for each test case, so the constructor puts a fresh canvas
 * into a fresh game and Dispose ends that game. Layout results are mostly read straight after a
 * change, while fades, camera following and drawing need Step or Wait first. Several expected
 * numbers rest on the initial window, where the canvas measures 1280 by 720 and one unit is one
 * pixel.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class ElementTests : IDisposable
{
    /// <summary>
    /// Tests resize the window and change the theme of this game, which is harmless to other cases
    /// because none of them shares it.
    /// </summary>
    private readonly TestGame game = new();
    private readonly Canvas canvas = new();

    public ElementTests() => game.Add(canvas);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Element_size_offsets_and_position_stay_consistent()
    {
        // The first and third margins are horizontal, the others vertical: 1280 - 100 - 40 = 1140
        // and 720 - 20 - 80 = 620.
        var outer = new Group().Fill(100, 20, 40, 80);
        var inner = new Group();
        outer.Add(inner);
        canvas.Add(outer);
        Assert.Equal(new Vector2(1140, 620), outer.Size);

        // The anchors span half of the outer group, 570 by 310. The offsets change that by (-20 -
        // 10, -40 - 30) = (-30, -70), which leaves 540 by 240. The anchored position is OffsetMin
        // plus pivot times size delta: (10, 30 - 70) = (10, -40).
        inner.AnchorMin = new Vector2(0.5f, 0);
        inner.AnchorMax = new Vector2(1, 0.5f);
        inner.Pivot = new Vector2(0, 1);
        inner.OffsetMin = new Vector2(10, 30);
        inner.OffsetMax = new Vector2(-20, -40);
        Assert.Equal([new Vector2(540, 240), new Vector2(-30, -70), new Vector2(10, -40)],
            [inner.Size, inner.SizeDelta, inner.AnchoredPosition]);

        // A new size keeps the anchored position and grows around the pivot. The size delta
        // becomes (30, -110), and with pivot (0, 1) only the right and lower edges move, to 40 and
        // 70.
        inner.Size = new Vector2(600, 200);
        Assert.Equal((new Vector2(10, 70), new Vector2(40, -40)), (inner.OffsetMin, inner.OffsetMax));

        // Pivot (0, 1) selects the upper left corner of the anchor area, which is the centre of
        // the outer group, so both kinds of position are zero together.
        inner.AnchoredPosition = Vector2.Zero;
        Assert.Equal(new Vector2(0, 0), inner.GameObject.Position);
        // Moving the game object directly must show up in the anchored position too.
        inner.GameObject.Position += new Vector2(5, 6);
        Assert.Equal(new Vector2(5, 6), inner.AnchoredPosition);

        // The anchors cover half the width, so 100 more outside adds 50 inside: 600 becomes 650,
        // while height and position stay.
        outer.Width += 100;
        Assert.Equal((new Vector2(650, 200), new Vector2(5, 6)), (inner.Size, inner.AnchoredPosition));
    }

    [Fact]
    public void Child_stays_in_place_when_parent_pivot_changes()
    {
        var dot = new Group().Sized(0, 0).At(Anchor.Bottom, 0, 10);
        var outer = new Group { dot }.Sized(80, 100);
        canvas.Add(outer);
        // This moves the pivot of the outer group to its corner after the dot was placed. The dot
        // must still be at 20 + 80 / 2 = 60 across and 30 + 10 = 40 above the lower edge; screen y
        // counts downwards, hence 720 - 40.
        outer.At(Anchor.BottomLeft, 20, 30);
        Assert.Equal(new Vector2(60, 720 - 40), dot.ScreenPosition);
    }

    [Theory]
    [InlineData(1280, 720, 1280, 720)]
    [InlineData(2560, 1080, 1706.667, 720)]
    [InlineData(540, 960, 720, 1280)]
    // The next two aspect ratios lie between those for which screens are laid out.
    [InlineData(640, 400, 1280, 800)]
    [InlineData(900, 900, 960, 960)]
    public void Canvas_has_minimum_size_for_each_window_shape(int width, int height, double canvasWidth, double canvasHeight)
    {
        // The canvas keeps the shape of the window and only its scale differs: 900 pixels shown as
        // 960 units is a scale of 0.9375, and 2560 by 1080 is divided by 1.5.
        game.Game.Display.Resize(width, height);
        Assert.Equal((canvasWidth, canvasHeight), (Math.Round(canvas.Width, 3), Math.Round(canvas.Height, 3)));
    }

    [Fact]
    public void Canvas_keeps_controls_inside_safe_area()
    {
        var corner = new Button(icon: "menu").At(Anchor.TopRight, 28, 28);
        canvas.Add(corner);
        // The safe area ends at x = 2400, 160 pixels before the window edge. One unit is 2 pixels
        // here, as 2560 / 1280, and the button's centre lies its margin of 28 plus half its size,
        // 38 by 40, from that corner.
        game.Game.Display.Resize(2560, 1440, 2, new SkiaSharp.SKRectI(100, 0, 2400, 1440));
        Assert.Equal(new Vector2(2400 - 2 * (28 + 38), 2 * (28 + 40)), corner.ScreenPosition);
    }

    [Fact]
    public void Object_taken_into_Canvas_keeps_its_place_on_screen()
    {
        var camera = game.Add(new Camera { Size = 3 });
        var counter = new Image("place-coin").At(Anchor.TopLeft, 28, 28);
        canvas.Add(counter);
        var coin = game.Add(new GameObject("Coin") { Position = new Vector2(2, 1) });
        camera.GameObject.Position = new Vector2(4, 2);
        // Taken before the canvas gets the coin, as the screen position to compare with later.
        var seenAt = camera.ToScreen(coin.WorldPosition);

        game.RunOnMainThread(() => canvas.Take(coin));
        // Taking the coin must not move it in the world by itself; only the camera's later move
        // does, so that it stays put on screen.
        Assert.Equal(new Vector2(2, 1), Round(coin.WorldPosition));
        camera.GameObject.Position = new Vector2(-7, 5);
        game.Step();
        Assert.Equal(Round(seenAt), Round(camera.ToScreen(coin.WorldPosition)));

        coin.WorldPosition = counter.WorldPosition;
        // The world position of the counter is its upper left corner, but ScreenPosition is its
        // centre, so half the image, 17 by 19, is added.
        Assert.Equal(Round(counter.ScreenPosition), Round(camera.ToScreen(coin.WorldPosition) + new Vector2(17, 19)));
    }

    [Fact]
    public void Second_fade_replaces_running_one()
    {
        var sign = new Image("panel");
        canvas.Add(sign);
        game.RunOnMainThread(() => _ = sign.FadeTo(0.5f, 1));
        game.Wait(0.1);
        game.RunOnMainThread(() => _ = sign.FadeTo(0, 0.2));
        // Waits longer than the first fade's full second. Were that fade still running, it would
        // finish last and leave the opacity at 0.5.
        game.Wait(2);
        Assert.Equal(0, sign.Opacity);
    }

    [Fact]
    public void Bubble_stays_over_its_object_when_camera_moves()
    {
        var camera = game.Add(new Camera());
        var door = game.Add(new GameObject("Door") { Position = new Vector2(2, 1) });
        var price = new Bubble(new Label("3")).Over(door, new Vector2(0, 1));
        canvas.Add(price);
        camera.GameObject.Position = new Vector2(3, -1);
        camera.Size = 6;
        // The offset (0, 1) makes the target point (2, 2). Subtracting -0.5 times the height goes
        // from the bubble's centre down to its lower edge, which must touch that point.
        Assert.Equal(camera.ToScreen(new Vector2(2, 2)), Round(price.ScreenPosition - price.Size * new Vector2(0, -0.5f)));

        // When the door is destroyed, the price stays where it was until other code removes it.
        var place = price.ScreenPosition;
        game.RunOnMainThread(door.Destroy);
        game.Step();
        Assert.Equal(place, price.ScreenPosition);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Element_layout_changes_with_window_orientation()
    {
        var sign = new Group().For(one => one.At(Anchor.Top), portrait: one => one.Sized(200, 100).At(Anchor.Middle));
        canvas.Add(sign);
        var places = new List<Vector2>();
        // 960 by 720 is nearer to square but still wide, so it keeps the first layout. The last
        // window is wide again after the tall one, which shows that the change also works
        // backwards.
        foreach (var (width, height) in new[] { (1280, 720), (960, 720), (720, 1280), (2000, 700) })
        {
            game.Game.Display.Resize(width, height);
            game.Step();
            places.Add(sign.AnchorMin);
        }
        Assert.Equal([Anchor.Top, Anchor.Top, Anchor.Middle, Anchor.Top], places);
    }

    [Fact]
    public void Label_wraps_in_given_width_and_sizes_to_its_text()
    {
        var label = new Label("Eight pawns went up a hill to fetch a crown", 30).At(Anchor.Middle);
        canvas.Add(label);
        Assert.Equal(1, label.LineCount);
        var (whole, line) = (label.Width, label.Height);
        // Lines break between words, so half the width can need three lines instead of two.
        label.Width = whole / 2;
        Assert.InRange(label.LineCount, 2, 3);
        Assert.Equal(label.LineCount * line, label.Height, 1.0);
        // The height must shrink again with the text, back to exactly one line, though the width
        // stays halved.
        label.Text = "Up";
        Assert.Equal((1, line), (label.LineCount, label.Height));
    }

    /// <summary>The font shrinks first. Only if that is not enough, the end of the text is cut, as little as possible.</summary>
    [Theory]
    [InlineData(400, 30, false)]
    [InlineData(150, 24, false)]
    [InlineData(90, 22, true)]
    public void Label_shrinks_text_before_cutting_it_off(float wide, float size, bool isCut)
    {
        var label = new Label("Maximiliane", 30) { SmallestSize = 22, UsesEllipsis = true }.Sized(wide, 40);
        canvas.Add(label);
        // At 400 the text fits at size 30, at 150 it fits once reduced to 24, and at 90 even the
        // limit of 22 is too wide, so the end is cut.
        Assert.Equal((size, isCut, 1), (label.UsedSize, label.IsCut, label.LineCount));
        Assert.Equal("Maximiliane", label.Text);
    }

    /// <summary>No typeface has a character with this number, as for the emoji on some Linux systems.</summary>
    [Fact]
    public void Character_without_typeface_is_drawn_as_star()
    {
        Assert.Equal(WidthOf("Mia ★"), WidthOf("Mia \U0010FFFD"));
        // A missing variation selector only changes the character before it.
        Assert.Equal(WidthOf("Mia"), WidthOf("Mia\U000E01EF"));

        float WidthOf(string text)
        {
            var label = new Label(text, 30);
            canvas.Add(label);
            return label.PreferredWidth;
        }
    }

    /// <summary>The full stop shows the direction: it has less ink than the letters, and is on the left in right-to-left text.</summary>
    [Theory]
    [InlineData("M.", false)]
    [InlineData("\u05E9\u05DD.", true)]
    public void Right_to_left_text_starts_on_right(string text, bool isFromRight)
    {
        // The background is black, like text without a theme.
        game.Game.Theme.DarkTextColour = SKColors.White;
        canvas.Add(new Label(text, 60).At(Anchor.Middle));
        game.Step();
        using var picture = game.TakeSnapshot();
        // Counts, for each column, the pixels that differ from the corner pixel, taken as
        // background. Trimming empty columns at both ends makes index 0 the leftmost inked column.
        var ink = Enumerable.Range(0, picture.Width).Select(x => Enumerable.Range(0, picture.Height).Count(y => picture[x, y] != picture[0, 0]))
            .SkipWhile(count => count == 0).Reverse().SkipWhile(count => count == 0).Reverse().ToArray();
        // Compares the six outermost columns on each side; the side with less ink holds the full
        // stop. With fewer than six inked columns the range throws, so a blank picture cannot
        // pass.
        Assert.Equal(isFromRight, ink[..6].Sum() < ink[^6..].Sum());
    }

    [Fact]
    public void Centred_text_leaves_no_single_word_on_last_line()
    {
        var (even, uneven) = (Message(TextAlign.Middle), Message(TextAlign.Left));
        canvas.Add(new Column { even, uneven }.Wide(500).At(Anchor.Middle));
        game.Step();
        Assert.Equal((2, 2), (even.LineCount, uneven.LineCount));
        // The left-aligned text fills its first line before it wraps. The centred one breaks
        // earlier to even out both lines, so its widest line is clearly shorter.
        Assert.InRange(even.Width, 200, uneven.Width * 0.8f);

        static Label Message(TextAlign align) => new("A page has opened there. We will wait here.") { Align = align };
    }

    /// <summary>
    /// Hides float errors from converting between world and screen, since Vector2 equality is
    /// exact.
    /// </summary>
    private static Vector2 Round(Vector2 point) => new(MathF.Round(point.X, 2), MathF.Round(point.Y, 2));
}
