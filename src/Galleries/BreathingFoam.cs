/*
 * Each frame, Move recomputes a strip of 25 point pairs and hands it to the mesh, while triangles
 * and colours are set once. Even indices form the fixed inner edge, odd ones the outer edge that
 * follows the noise.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>A band of foam whose outer edge moves back and forth.</summary>
public sealed class BreathingFoam : Component
{
    private const int Points = 25;

    private readonly Vector2[] places = new Vector2[Points * 2];

    [Self] private readonly Mesh mesh = null!;

    protected override void OnCreated()
    {
        Move();
        // Two triangles join each pair to the next; for i = 0 they are 0, 1, 3 and 0, 3, 2.
        mesh.SetTriangles(
            [.. Enumerable.Range(0, Points - 1).SelectMany(i => new[] { 2 * i, 2 * i + 1, 2 * i + 3, 2 * i, 2 * i + 3, 2 * i + 2 })]);
        mesh.SetColours(
            [.. Enumerable.Range(0, Points).SelectMany(_ => new[] { new SKColor(0x74, 0xc8, 0xc0), new SKColor(0xff, 0xfd, 0xf4) })]);
    }

    protected override void Update() => Move();

    private void Move()
    {
        for (var i = 0; i < Points; i++)
        {
            var x = i * 2f / (Points - 1) - 1;
            places[2 * i] = new Vector2(x, -0.5f);
            places[2 * i + 1] = new Vector2(x, -0.2f + 0.6f * Noise.At((float)Game.Clock.Time * 0.5f, x * 3));
        }
        mesh.SetPoints(places);
    }
}
