using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// An item on its way between a square and its place on the screen, over everything else. Only what is seen of it flies; what the
/// child has is already counted. Wherever the camera goes and however the window changes, it ends exactly where it belongs.
/// </summary>
public sealed class ItemFlight
{
    private readonly Canvas sky;
    private readonly GameObject spot = new("Flight");
    private float size = 1;
    private Action? arrived;

    internal ItemFlight(Item item, int number, Element figure, Canvas sky, Vector2 from, Action arrived)
    {
        (Item, Number, Figure, this.sky, this.arrived) = (item, number, figure, sky, arrived);
        figure.Touchable = false;
        sky.Add(figure);
        sky.GameObject.Scene.Add(spot);
        StandAt(from);
    }

    public Item Item { get; }

    /// <summary>How many of its kind the child has with it, which tells its place in a counter.</summary>
    public int Number { get; }

    /// <summary>What is seen of it.</summary>
    public Element Figure { get; }

    /// <summary>Where it is, in the world.</summary>
    public Vector2 Place => spot.WorldPosition;

    private Game Game => sky.Game;

    /// <summary>How large a thing of the boards is on the screen just now.</summary>
    private float WorldScale => Game.Display.Camera is { } camera ? camera.PixelsPerUnit / (Units.PixelsPerUnit * sky.PixelsPerUnit) : 1;

    /// <summary>Keeps it over a point of the world.</summary>
    public void StandAt(Vector2 place)
    {
        spot.WorldPosition = place;
        Figure.Over(spot);
        Grow(size);
    }

    /// <summary>How large it is, measured by how it lies on a board.</summary>
    public void Grow(float to)
    {
        size = to;
        Figure.GameObject.Scale = new Vector2(size * WorldScale);
    }

    /// <summary>Goes to another point of the world and to another size.</summary>
    public async Task Move(Vector2 to, float growTo, double seconds, Ease ease)
    {
        var (from, before) = (Place, size);
        await Tween(seconds, ease, t =>
        {
            size = before + (growTo - before) * t;
            StandAt(from + (to - from) * t);
        });
    }

    /// <summary>Flies into a place on the screen, where it is as large as that, or so much smaller than on a board.</summary>
    public async Task FlyTo(Element target, double seconds, Ease ease, float? shrinkTo = null)
    {
        Figure.Over(null);
        var (from, before) = (Figure.GameObject.Position, Figure.GameObject.Scale.X);
        await Tween(seconds, ease, t =>
        {
            if (!target.IsAlive) return;
            var after = shrinkTo ?? target.Size.Y / Figure.Size.Y;
            Figure.GameObject.Position = from + (sky.FromScreen(target.ScreenPosition) - from) * t;
            Figure.GameObject.Scale = new Vector2(before + (after - before) * t);
        });
    }

    /// <summary>Leaves a place on the screen and lands at a point of the world.</summary>
    public async Task FlyFrom(Element source, Vector2 to, double seconds, Ease ease)
    {
        await Tween(seconds, ease, t =>
        {
            var from = Game.Display.Camera?.ToWorld(source.ScreenPosition) ?? to;
            var before = Math.Min(source.Size.Y / Math.Max(Figure.Size.Y, 1) / WorldScale, 1);
            size = before + (1 - before) * t;
            StandAt(from + (to - from) * t);
        });
    }

    /// <summary>From now on the child sees it where it belongs: in its counter, its seat or the bag.</summary>
    public void Arrive()
    {
        arrived?.Invoke();
        arrived = null;
    }

    /// <summary>Whatever became of the flight, it has arrived, and nothing of it is left in the air.</summary>
    internal void End()
    {
        Arrive();
        if (Figure.IsAlive) Figure.GameObject.Destroy();
        if (spot.IsAlive) spot.Destroy();
    }
}
