/*
 * Checks patterns and meshes by the pixels they draw, and noise and paths by the numbers they
 * return. The picture tests add an object, take a snapshot and read points around (640, 360),
 * where the world origin lies. A unit covers 80 pixels there, and y points up in the world but
 * down in the picture.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class PatternAndMeshTests : IDisposable
{
    private static readonly SKColor Red = new(255, 0, 0), Green = new(0, 255, 0), Blue = new(0, 0, 255);

    private readonly TestGame game = new();

    public PatternAndMeshTests() => game.Add(new Camera());

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The offset counts in tiles of 40 pixels, so 0.5 moves the pattern 20 to the right and 0.25
    /// moves it 10 up. Whole tiles, as in (3, -7), change nothing, and 1.5 tiles up look like 20
    /// pixels up.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(3, -7, 0, 0)]
    [InlineData(0.5f, 0.25f, 20, -10)]
    [InlineData(-0.25f, 1.5f, 30, -20)]
    public void Pattern_repeats_seamlessly_at_any_offset(float x, float y, int right, int down)
    {
        // Green tiles of 40 pixels with a blue square of 10 in the upper left corner.
        var pattern = new Pattern("tests/squares#green", new SKRect(-100, -100, 100, 100)) { Offset = new(x, y) };
        game.Add(pattern);
        using var look = game.TakeSnapshot();
        // A window of exactly one tile holds all 10 * 10 blue pixels, even where its border cuts
        // the square in pieces.
        var blue = Enumerable.Range(0, 40).SelectMany(column => Enumerable.Range(0, 40).Select(row => (X: column, Y: row)))
            .Where(point => look[640 + point.X, 360 + point.Y] == Blue).ToHashSet();
        Assert.Equal(100, blue.Count);
        // This is the middle of the blue square. Adding 45 instead of 5 keeps the remainder
        // positive: for down = -10 it gives 35.
        Assert.Contains(((right + 5) % 40, (down + 45) % 40), blue);
        // The pattern ends 100 pixels from the centre, so 735 is inside and 745 outside.
        Assert.Equal([Green, SKColors.Black], [look[735, 270 + 15], look[745, 360]]);
    }

    [Fact]
    public void Mesh_blends_vertex_colours_and_follows_its_points()
    {
        var mesh = game.Add(new Mesh());
        mesh.SetPoints([new(0, 0), new(1, 0), new(1, 1), new(0, 1)]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        mesh.SetColours([Red, Blue, Blue, Red]);
        using (var look = game.TakeSnapshot())
        {
            Assert.Equal([SKColors.Black, SKColors.Black], [look[630, 320], look[680, 370]]);
            var middle = look[680, 320];
            Assert.InRange(middle.Red, 120, 135);
            Assert.InRange(middle.Blue, 120, 135);
        }
        // Only the points are replaced; triangles and colours stay in force. The square now spans
        // x from 560 to 640.
        mesh.SetPoints([new(-1, 0), new(0, 0), new(0, 1), new(-1, 1)]);
        using var moved = game.TakeSnapshot();
        Assert.Equal(SKColors.Black, moved[680, 320]);
        Assert.NotEqual(SKColors.Black, moved[600, 320]);
    }

    [Fact]
    public void Noise_is_smooth_and_deterministic()
    {
        var values = Enumerable.Range(0, 4000).Select(i => Noise.At(i * 0.05f - 100, i * 0.031f)).ToArray();
        Assert.All(values, value => Assert.InRange(value, 0, 1));
        Assert.All(values.Zip(values.Skip(1)), pair => Assert.InRange(MathF.Abs(pair.First - pair.Second), 0, 0.12f));
        // Without this check, a constant value would pass as smooth noise.
        Assert.True(values.Max() > 0.8f && values.Min() < 0.2f);
        Assert.Equal(values[77], Noise.At(77 * 0.05f - 100, 77 * 0.031f));
    }

    [Fact]
    public void DollyCart_moves_at_constant_speed_and_restarts_at_end()
    {
        var path = new DollyPath([new(0, 0, 0), new(1, 0, 2), new(4, 0, 2)]);
        // Length ignores the third coordinate: 1 + 3 = 4. Positions beyond either end give the end
        // point.
        Assert.Equal(4, path.Length, 0.05f);
        Assert.Equal(new Vector3(0, 0, 0), path.At(-1));
        Assert.Equal(new Vector3(4, 0, 2), path.At(9));
        var cart = game.Add(new DollyCart { Path = path, Speed = 2 });
        game.Wait(1);
        Assert.Equal(2, cart.GameObject.Position.X, 0.1f);
        game.Wait(1.1);
        // After 2.1 seconds the cart has covered 4.2 units, so it is about 0.2 into its second
        // run.
        Assert.InRange(cart.Position, 0, 0.3f);
        var round = new DollyPath([new(0, 0, 0), new(1, 0, 0), new(1, 1, 0), new(0, 1, 0)], true);
        Assert.True(Vector3.Distance(round.At(0.3f), round.At(0.3f + round.Length)) < 0.001f);
    }
}
