using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>A band of water along a line, whose outer edge comes and goes.</summary>
public sealed class Waves : Component
{
    /// <summary>Its outer edge fades within this, so that no steps are seen in it.</summary>
    private const float Softness = 1.5f / Units.PixelsPerUnit;

    /// <summary>Of each sample: on the inner edge, on the outer one, and where that has faded.</summary>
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

    /// <summary>How much wider than its smallest width it can get, in units of the world.</summary>
    public float RayLength { get; init; } = 0.5f;

    public float MinimalThickness { get; init; }

    /// <summary>How far it begins behind the line.</summary>
    public float ExternalDecal { get; init; }

    /// <summary>How many hills and valleys there are from one end to the other, about.</summary>
    public float Waviness { get; init; } = 10;

    /// <summary>How fast it comes and goes; 0 holds it still.</summary>
    public float TimeScale { get; init; }

    /// <summary>Of its inner edge.</summary>
    public SKColor Colour { get; init; } = SKColors.White;

    /// <summary>Of its outer edge, into which the inner colour runs.</summary>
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
            // Where another line goes on, it bends as much as here.
            normals[0] = Vector2.Normalize(3 * normals[0] - normals[1]);
            normals[^1] = Vector2.Normalize(3 * normals[^1] - normals[^2]);
        }
        hills = Waviness / Line.Length;
        Breathe();
        mesh.InViewChanged += inView => (isSeen, isNew) = (inView, inView);
        mesh.SetTriangles([.. Enumerable.Range(0, Segments).SelectMany(i => Quad(i, 0).Concat(Quad(i, 1)))]);
        mesh.SetColours([.. Enumerable.Range(0, samples).SelectMany(_ => new[] { Colour, OuterColour, OuterColour.WithAlpha(0) })]);
    }

    protected override void Update()
    {
        if (TimeScale == 0 || !isSeen || !isNew && !Game.Display.IsSlowAmbientFrame) return;
        isNew = false;
        // By the same clock for all, so that lines which meet swell together whenever each came into view.
        time = (float)Game.Clock.Ambient.Time * TimeScale;
        Breathe();
    }

    private void Breathe()
    {
        for (var i = 0; i < normals.Length; i++)
        {
            var width = MinimalThickness + RayLength * SwellAt(places[Rows * i]);
            places[Rows * i + 1] = places[Rows * i] + normals[i] * width;
            places[Rows * i + 2] = places[Rows * i] + normals[i] * (width + Softness);
        }
        mesh.SetPoints(places);
    }

    /// <summary>Two triangles between a sample and the next one, in one of the two stripes.</summary>
    private int[] Quad(int sample, int stripe)
    {
        var (here, next) = (Rows * sample + stripe, Rows * (sample + 1) % places.Length + stripe);
        return [here, here + 1, next + 1, here, next + 1, next];
    }

    /// <summary>From 0 to 1. It only depends on the place, so that lines which meet go on in each other.</summary>
    private float SwellAt(Vector2 place) => Noise.At(place.X * hills + time, place.Y * hills + time / 2);
}
