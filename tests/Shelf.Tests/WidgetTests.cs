/*
 * Checks small components that move, fade, colour, count, spin or remove the object they sit on.
 * Each test builds one in a `TestGame`, changes it on the main thread and compares the object
 * after some game time. Many check what is left afterwards: an inactive object, the old colour and
 * scale, or the place to go on from. The waits lie close to the durations of the components, so
 * the two have to change together. `Dispose` fails a test with an error left over.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class WidgetTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void Movable_respects_its_axes_and_bounds()
    {
        // The target (9, 9) is cut to the bound 2 on X, and Y is locked and stays 0, so the boat
        // stops at (2, 0).
        var movable = new Movable { MoveAxisY = false, MoveBounds = new(-2, -2, 2, 2) };
        game.Add(new GameObject("Boat", new TouchArea(), movable));
        var (moves, ends) = (0, new List<Vector2>());
        movable.Move += _ => moves++;
        movable.MoveEnd += ends.Add;
        // Without the second argument the movement raises no events. With `true`, `Move` comes
        // again and again on the way and `MoveEnd` once.
        game.RunOnMainThread(() => movable.SetTarget(new(9, 9)));
        game.Wait(1);
        Assert.Equal((new Vector2(2, 0), 0, 0), (movable.GameObject.Position, moves, ends.Count));
        Assert.False(movable.Moving);
        game.RunOnMainThread(() => movable.SetTarget(new(-1, 0), true));
        game.Wait(1);
        Assert.Equal([new(-1, 0)], ends);
        // The number of `Move` events depends on the number of frames, so only a wide range is
        // checked.
        Assert.InRange(moves, 10, 60);
    }

    [Fact]
    public void Movable_local_target_and_origin_move_with_parent()
    {
        var movable = new Movable();
        var parent = game.Add(new GameObject("Ship") { new GameObject("Boat", new TouchArea(), movable) });
        game.RunOnMainThread(() => movable.SetOrigin(new(0, 1)));
        game.RunOnMainThread(() => movable.SetTargetLocal(new(1, 0)));
        game.Step(5);
        // The parent moves while the boat is on its way. The target (1, 0) is kept relative to it,
        // which gives (6, 5), and the origin (0, 1) later gives (5, 6).
        parent.Position = new(5, 5);
        game.Wait(1);
        Assert.Equal(new(6, 5), movable.GameObject.WorldPosition);
        game.RunOnMainThread(() => movable.ResetToOrigin());
        game.Wait(1);
        Assert.Equal(new(5, 6), movable.GameObject.WorldPosition);
    }

    [Fact]
    public void UIFader_deactivates_invisible_object()
    {
        var group = new Group("Hint");
        var fader = new UIFader { InactiveAtStart = true };
        // The group is inactive before it enters the scene, so the fader has to be able to wake
        // its own object.
        group.GameObject.Active = false;
        game.Add(new Canvas { group.With(fader) });
        game.RunOnMainThread(() => fader.Fade(1));
        Assert.True(group.GameObject.IsActiveInTree);
        game.Wait(0.25);
        Assert.Equal(1, fader.Alpha);
        game.RunOnMainThread(() => fader.Fade(0));
        // The fade is still running here, and the object must stay active until it is over, or the
        // rest of the fade would not be seen.
        game.Wait(0.1);
        Assert.True(group.GameObject.IsActiveInTree);
        game.Wait(0.2);
        Assert.False(group.GameObject.IsActiveInTree);
        // Setting the alpha directly also has to bring the object back, without a fade.
        game.RunOnMainThread(() => fader.Alpha = 0.5f);
        Assert.True(group.GameObject.IsActiveInTree);
        game.ExpectNoFailures();
    }

    [Fact]
    public void SpriteMasker_drops_inactive_sprites_only_on_refresh()
    {
        var sprite = new Sprite();
        var shell = new GameObject("Shell", sprite) { Active = false };
        var masker = new SpriteMasker { SpriteMaskInteraction = Masking.Inside };
        game.Add(new GameObject("Things", masker) { shell });
        // When the masker starts, it also takes in sprites on inactive objects.
        Assert.Equal(Masking.Inside, sprite.Masking);
        masker.Refresh();
        // The refresh has dropped the inactive sprite, so it no longer follows the masker and
        // keeps `Inside`.
        masker.SpriteMaskInteraction = Masking.Outside;
        Assert.Equal(Masking.Inside, sprite.Masking);
    }

    [Fact]
    public void UIColorSkinner_sets_colour_of_images_and_texts()
    {
        var (image, text) = (new Image(), new Label("Hello") { Colour = SKColors.Black });
        var skinner = new UIColorSkinner { SkinnedImages = [image], SkinnedTexts = [text] };
        game.Add(new Canvas { image, text }.With(skinner));
        // The skinner applies its colour, white at first, as soon as it is in the scene, and
        // replaces the black of the label.
        Assert.Equal((SKColors.White, SKColors.White), (image.Tint, text.Colour));
        skinner.Color = SKColors.Red;
        Assert.Equal((SKColors.Red, SKColors.Red), (image.Tint, text.Colour));
    }

    [Fact]
    public void CounterView_animation_restores_colour_and_scale()
    {
        var (text, image) = (new Label("?"), new Image());
        var counter = new CounterView { Count = 3, Burst = () => new GameObject("Burst") };
        var group = new Group("Coins") { text, image }.With(counter);
        game.Add(new Canvas { group });
        game.Step();
        Assert.Equal("3", text.Text);
        var ink = text.Colour;
        // From 3 to 2 the count falls, so there is no burst. The rise from 2 to 4 below creates
        // one.
        game.RunOnMainThread(() => _ = counter.Run(() => counter.UpdateCounterAnimation(2, SKColors.White)));
        Assert.Null(group.GameObject.Child("Burst"));
        game.Wait(0.15);
        Assert.Equal(("2", SKColors.White), (text.Text, text.Colour));
        // The scale is just about at its peak of 1.1, so this check depends closely on the wait of
        // 0.15 seconds.
        Assert.InRange(group.GameObject.Scale.X, 1.09f, 1.1f);
        game.Wait(0.3);
        Assert.Equal((ink, 1f), (text.Colour, group.GameObject.Scale.X));
        game.RunOnMainThread(() => _ = counter.Run(() => counter.UpdateCounterAnimation(4, SKColors.White)));
        Assert.NotNull(group.GameObject.Child("Burst"));
        // The animation is cut off halfway and cannot reach its own end, yet the colour and scale
        // must be restored at once.
        game.RunOnMainThread(() => group.GameObject.Active = false);
        Assert.Equal((ink, 1f), (text.Colour, group.GameObject.Scale.X));
    }

    [Fact]
    public void Spinner_moves_items_to_next_position_and_resumes()
    {
        // The gaps are uneven on purpose of the check: each item must go to the place of the next
        // one, not by a fixed distance. One move gives 0.25, 0.75, 0.
        Group[] items = [Item(0), Item(0.25f), Item(0.75f)];
        var ring = new Group("Ring").Holding(items).With(new Spinner(items));
        game.Add(new Canvas { ring });
        game.Wait(0.55);
        Assert.Equal([0.25f, 0.75f, 0], items.Select(item => item.AnchorMin.X));
        game.RunOnMainThread(() => ring.GameObject.Active = false);
        // The time while the ring is inactive must not count as movement.
        game.Wait(1);
        game.RunOnMainThread(() => ring.GameObject.Active = true);
        game.Wait(1.15);
        // Two more moves after the first: 0.25, 0.75, 0 becomes 0.75, 0, 0.25 and then 0, 0.25,
        // 0.75, where the items started.
        Assert.Equal([0, 0.25f, 0.75f], items.Select(item => item.AnchorMin.X));

        static Group Item(float x) => new() { AnchorMin = new(x, 0), AnchorMax = new(x, 0) };
    }

    [Fact]
    public void TimedAutodestroy_destroys_object_after_delay()
    {
        var ends = 0;
        var gameObject = game.Add(new GameObject("Sparkle", new TimedAutodestroy(0.5) { OnDestroy = () => ends++ }));
        // The checks lie on both sides of the delay, at 0.45 and 0.6 seconds, and the callback
        // must come exactly once.
        game.Wait(0.45);
        Assert.True(gameObject.IsAlive);
        game.Wait(0.15);
        Assert.Equal((false, 1), (gameObject.IsAlive, ends));
    }
}
