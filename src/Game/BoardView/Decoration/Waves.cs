using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>An animated band of water along a line. Its inner edge is fixed, its outer edge moves in and out.</summary>
public sealed class Waves : Component
{
    /// <summary>Width of the fade at the outer edge, which hides the steps between segments.</summary>
    private const float Softness = 1.5f / Units.PixelsPerUnit;

    /// <summary>Number of points per sample: inner edge, outer edge, end of the fade.</summary>
    private const int Rows = 3;

    [Self] private readonly Mesh mesh = null!;

    private Vector2[] places = [];
    private Vector2[] normals = [];
    private float hills;
    private float time;
    private bool isSeen;
    private bool isNew;

    public required Line Line { get; init; }

    public int Segments { get; init; } = 10;

    /// <summary>Difference between the maximum and the minimum width, in units.</summary>
    public float RayLength { get; init; } = 0.5f;

    public float MinimalThickness { get; init; }

    /// <summary>Distance of the inner edge behind the line, in units.</summary>
    public float ExternalDecal { get; init; }

    /// <summary>Approximate number of waves from one end to the other.</summary>
    public float Waviness { get; init; } = 10;

    /// <summary>Speed of the animation; 0 disables it.</summary>
    public float TimeScale { get; init; }

    /// <summary>Colour at the inner edge.</summary>
    public SKColor Colour { get; init; } = SKColors.White;

    /// <summary>Colour at the outer edge. The band blends from one to the other.</summary>
    public SKColor OuterColour { get; init; } = SKColors.Transparent;

    protected override void OnCreated()
    {
        var samples = Segments + (Line.IsClosed ? 0 : 1);
        places = new Vector2[Rows * samples];
        normals = new Vector2[samples];
        for (var i = 0; i < samples; i++)
        {
            var (point, normal) = Line.GetPointOnLine((float)i / Segments);
            places[Rows * i] = point - normal * ExternalDecal;
            normals[i] = normal;
        }
        for (var i = 1; i < samples - 1; i++) normals[i] = Vector2.Normalize(normals[i - 1] + normals[i] + normals[i + 1]);
        if (!Line.IsClosed && samples > 2)
        {
            // Bend the ends like the rest, so that an adjoining line continues smoothly.
            normals[0] = Vector2.Normalize(3 * normals[0] - normals[1]);
            normals[^1] = Vector2.Normalize(3 * normals[^1] - normals[^2]);
        }
        hills = Waviness / Line.Length;
        UpdateShape();
        mesh.InViewChanged += inView => (isSeen, isNew) = (inView, inView);
        mesh.SetTriangles([.. Enumerable.Range(0, Segments).SelectMany(i => Quad(i, 0).Concat(Quad(i, 1)))]);
        mesh.SetColours([.. Enumerable.Range(0, samples).SelectMany(_ => new[] { Colour, OuterColour, OuterColour.WithAlpha(0) })]);
    }

    protected override void Update()
    {
        if (TimeScale == 0 || !isSeen || !isNew && !Game.Display.IsSlowAmbientFrame) return;
        isNew = false;
        // Use the shared ambient clock: adjoining lines stay in phase, whenever each came into view.
        time = (float)Game.Clock.Ambient.Time * TimeScale;
        UpdateShape();
    }

    private void UpdateShape()
    {
        for (var i = 0; i < normals.Length; i++)
        {
            var width = MinimalThickness + RayLength * GetRelativeWidth(places[Rows * i]);
            places[Rows * i + 1] = places[Rows * i] + normals[i] * width;
            places[Rows * i + 2] = places[Rows * i] + normals[i] * (width + Softness);
        }
        mesh.SetPoints(places);
    }

    /// <summary>Returns the two triangles between a sample and the next one, in one of the two stripes.</summary>
    private int[] Quad(int sample, int stripe)
    {
        var (here, next) = (Rows * sample + stripe, Rows * (sample + 1) % places.Length + stripe);
        return [here, here + 1, next + 1, here, next + 1, next];
    }

    /// <summary>Returns the relative width at a position, 0 to 1. It depends only on position and time, so adjoining lines match.</summary>
    private float GetRelativeWidth(Vector2 place) => Noise.At(place.X * hills + time, place.Y * hills + time / 2);
}
