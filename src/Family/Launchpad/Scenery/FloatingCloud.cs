using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>Makes a cloud drift across the window. It leaves at one side and comes back at the other.</summary>
/// <param name="speed">In canvas units per second, to the right; negative to the left.</param>
public sealed class FloatingCloud(float speed) : Component
{
    /// <summary>Half the width of the drawing.</summary>
    private const float Reach = 145;

    private float travelled;

    [Self] private readonly Element cloud = null!;

    /// <summary>Additional speed, in canvas units per second.</summary>
    public float Wind { get; set; }

    /// <summary>How far the cloud is moved out of the window, 0 to 1. At 1 it has left at the nearer side.</summary>
    public float Aside { get; set; }

    /// <summary>Creates a cloud at a distance from the upper left corner of its parent.</summary>
    /// <param name="x">Distance to the right, as a share of the width.</param>
    /// <param name="y">Distance downwards, in canvas units.</param>
    /// <param name="size">Scale of the drawing.</param>
    /// <param name="speed">In canvas units per second, to the right.</param>
    /// <param name="opacity">Lower for distant clouds.</param>
    public static Element Make(float x, float y, float size, float speed, float opacity = 1)
    {
        var cloud = new FixedSizeImage("apps/sea#cloud").Faded(opacity).Scaled(size).With(new FloatingCloud(speed));
        cloud.AnchorMin = cloud.AnchorMax = new Vector2(x, 1);
        cloud.AnchoredPosition = new Vector2(0, -y);
        return cloud;
    }

    /// <summary>Positions the cloud for the first frame, which is drawn before the first update.</summary>
    protected override void OnStarted() => Place();

    protected override void Update()
    {
        travelled += (speed + Wind) * GameObject.DeltaTime;
        Place();
    }

    private void Place()
    {
        var (width, hidden) = (cloud.Canvas!.Width, Reach * GameObject.Scale.X);
        var (home, whole) = (cloud.AnchorMin.X * width, width + 2 * hidden);
        var place = (home + hidden + travelled) % whole;
        place = (place < 0 ? place + whole : place) - hidden;
        var way = place < width / 2 ? -place - hidden : width - place + hidden;
        cloud.Shift = new Vector2(place + Aside * way - home, 0);
    }
}
