using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>Lets a cloud drift across the window. What leaves it on one side comes back on the other.</summary>
/// <param name="speed">In canvas units a second, to the right; below 0 to the left.</param>
public sealed class FloatingCloud(float speed) : Component
{
    /// <summary>Of the drawing, to each side of its middle.</summary>
    private const float Reach = 145;

    private float travelled;

    [Self] private readonly Element cloud = null!;

    /// <summary>What pushes it along just now, in canvas units a second.</summary>
    public float Wind { get; set; }

    /// <summary>How far it has gone out of the way, from 0 to 1: then it has left the window on the nearer side.</summary>
    public float Aside { get; set; }

    /// <summary>A cloud so far from the upper left corner of the rectangle that holds it.</summary>
    /// <param name="x">To the right, as a share of the width.</param>
    /// <param name="y">Downwards.</param>
    /// <param name="size">How large it is beside its drawing.</param>
    /// <param name="speed">How fast it drifts.</param>
    /// <param name="opacity">Far ones are paler.</param>
    public static Element Make(float x, float y, float size, float speed, float opacity = 1)
    {
        var cloud = new FixedSizeImage("apps/sea#cloud").Faded(opacity).Scaled(size).With(new FloatingCloud(speed));
        cloud.AnchorMin = cloud.AnchorMax = new Vector2(x, 1);
        cloud.AnchoredPosition = new Vector2(0, -y);
        return cloud;
    }

    protected override void Update()
    {
        travelled += (speed + Wind) * GameObject.DeltaTime;
        var (width, hidden) = (cloud.Canvas!.Width, Reach * GameObject.Scale.X);
        var (home, whole) = (cloud.AnchorMin.X * width, width + 2 * hidden);
        var place = (home + hidden + travelled) % whole;
        place = (place < 0 ? place + whole : place) - hidden;
        var way = place < width / 2 ? -place - hidden : width - place + hidden;
        cloud.Shift = new Vector2(place + Aside * way - home, 0);
    }
}
