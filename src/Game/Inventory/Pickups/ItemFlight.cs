using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// The flying picture of an item between a cell and its place on the screen. Purely visual: the inventory has changed already. It reaches
/// its target even if the camera or the window changes.
/// </summary>
public sealed class ItemFlight
{
    private readonly Canvas canvas;
    private readonly GameObject anchor = new("Flight");
    private float size = 1;
    private Action? arrived;

    internal ItemFlight(Item item, int number, Element figure, Canvas canvas, Vector2 from, Action arrived)
    {
        (Item, Number, Figure, this.canvas, this.arrived) = (item, number, figure, canvas, arrived);
        figure.Touchable = false;
        canvas.Add(figure);
        canvas.GameObject.Scene.Add(anchor);
        StandAt(from);
    }

    public Item Item { get; }

    /// <summary>The amount of the item including this one. It determines the item's place in the counter.</summary>
    public int Number { get; }

    /// <summary>The flying picture.</summary>
    public Element Figure { get; }

    /// <summary>Current position in the world.</summary>
    public Vector2 Place => anchor.WorldPosition;

    private Game Game => canvas.Game;

    /// <summary>Factor from the size of a picture on a board to its size on the screen.</summary>
    private float WorldScale => Game.Display.Camera is { } camera ? camera.PixelsPerUnit / (Units.PixelsPerUnit * canvas.PixelsPerUnit) : 1;

    /// <summary>Moves it to a point of the world. It stays above that point when the camera moves.</summary>
    public void StandAt(Vector2 place)
    {
        anchor.WorldPosition = place;
        Figure.Over(anchor);
        Grow(size);
    }

    /// <summary>Sets the scale relative to the size on a board.</summary>
    public void Grow(float to)
    {
        size = to;
        Figure.GameObject.Scale = new Vector2(size * WorldScale);
    }

    /// <summary>Animates position and scale in the world. Without <paramref name="scaleEase"/>, both follow the same curve.</summary>
    public async Task Move(Vector2 to, float growTo, double seconds, Ease ease, Ease? scaleEase = null)
    {
        var (from, before) = (Place, size);
        await All(
            Tween(seconds, scaleEase ?? ease, t => size = before + (growTo - before) * t).AsTask(),
            Tween(seconds, ease, t => StandAt(from + (to - from) * t)).AsTask());
    }

    /// <summary>
    /// Flies to an element of the screen and takes on its height, or the scale <paramref name="shrinkTo"/>. Without
    /// <paramref name="scaleEase"/>, position and scale follow the same curve.
    /// </summary>
    public async Task FlyTo(
        Element target, double seconds, Ease ease, float? shrinkTo = null, Ease? scaleEase = null, Vector2 offset = default)
    {
        Figure.Over(null);
        var (from, before) = (Figure.GameObject.Position, Figure.GameObject.Scale.X);
        await All(
            Tween(seconds, scaleEase ?? ease, t =>
            {
                if (!target.IsAlive) return;
                var after = shrinkTo ?? target.Size.Y / Figure.Size.Y;
                Figure.GameObject.Scale = new Vector2(before + (after - before) * t);
            }).AsTask(),
            Tween(seconds, ease, t =>
            {
                if (target.IsAlive) Figure.GameObject.Position = from + (canvas.FromScreen(target.ScreenPosition) + offset - from) * t;
            }).AsTask());
    }

    /// <summary>Flies from an element of the screen to a point of the world.</summary>
    public async Task FlyFrom(Element source, Vector2 to, double seconds)
    {
        await Tween(seconds, Ease.QuadInOut, t =>
        {
            var from = Game.Display.Camera?.ToWorld(source.ScreenPosition) ?? to;
            var before = Math.Min(source.Size.Y / Math.Max(Figure.Size.Y, 1) / WorldScale, 1);
            size = before + (1 - before) * t;
            StandAt(from + (to - from) * t);
        });
    }

    /// <summary>Marks the item as arrived, so that its counter or slot shows it. Further calls do nothing.</summary>
    public void Arrive()
    {
        arrived?.Invoke();
        arrived = null;
    }

    /// <summary>Marks the item as arrived and destroys the picture, even if the animation was cancelled.</summary>
    internal void End()
    {
        Arrive();
        if (Figure.IsAlive) Figure.GameObject.Destroy();
        if (anchor.IsAlive) anchor.Destroy();
    }
}
