using System.Numerics;
using Pawnhollow.Content;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>
/// Checks that scenery around the boards of the beach stands on land or floats as it should, and that floating objects do not touch.
/// </summary>
public sealed class BeachSceneryTests : IDisposable
{
    private const float MapHeight = 20 * 72;

    /// <summary>How far the foam reaches into the water, in pixels.</summary>
    private const float Foam = 14;

    /// <summary>Half the width of a swimmer including its motion, in pixels.</summary>
    private const float SwimmerWidth = 54;

    /// <summary>Half the visible width at the foot of each object at full size, in pixels.</summary>
    private static readonly Dictionary<string, float> Afloat = new() { ["boat"] = 44, ["reef"] = 56, ["buoy"] = 34 };

    private static readonly Dictionary<string, float> Ashore = new()
    {
        ["shells"] = 56,
        ["ball"] = 20,
        ["parasol"] = 24,
        ["sandcastle"] = 60,
        ["palm-1"] = 24,
        ["palm-2"] = 24,
        ["sea-grass"] = 24,
        ["rock-2"] = 40,
    };

    private readonly TestGame game = new(AllContent.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Beach_scenery_stands_on_land_or_floats_without_overlap()
    {
        var scene = game.Load(nameof(BeachChapter));
        game.Wait(0.2);
        var land = scene.All<Shoreline>().Single().Land;
        using var shore = PathGeometry.Offset(land, Foam);
        var swimmers = scene.All<Sleeper>(includeInactive: true)
            .SelectMany(sleeper => sleeper.Water.Select((cell, board) => new Place("swimmer", cell.Centre, SwimmerWidth, board)));
        Place[] afloat = [.. Places(scene, Afloat), .. swimmers];

        var faults = afloat.Where(place => place.Rim.Any(point => shore.Contains(point.X, point.Y)))
            .Select(place => $"{place} touches land")
            .Concat(Places(scene, Ashore).Where(place => !place.Rim.All(point => land.Contains(point.X, point.Y)))
                .Select(place => $"{place} is in the water"))
            .Concat(afloat.SelectMany((one, i) => afloat.Skip(i + 1).Where(one.Touches).Select(other => $"{one} touches {other}")));
        Assert.True(!faults.Any(), string.Join("; ", faults));
    }

    /// <summary>Finds the objects with these names and their positions.</summary>
    private static IEnumerable<Place> Places(Scene scene, Dictionary<string, float> widths)
    {
        var bodies = scene.All<Puppet>(includeInactive: true).Select(puppet => puppet.GameObject)
            .Concat(scene.All<Sprite>(includeInactive: true).Select(sprite => sprite.GameObject));
        foreach (var body in bodies)
        {
            if (body.Parent?.Name.Split('/') is ["beach", "things", var name] && widths.TryGetValue(name, out var width))
                yield return new Place(name, body.WorldPosition, width * body.Scale.X);
        }
    }

    /// <param name="Name">Name of the object.</param>
    /// <param name="Foot">Centre of its foot, in world units.</param>
    /// <param name="Width">Half its width, in pixels.</param>
    /// <param name="Board">Number of the only board from which the object is visible there; null if it is always visible.</param>
    private sealed record Place(string Name, Vector2 Foot, float Width, int? Board = null)
    {
        /// <summary>Vertical scale of circles on the ground, which is seen at an angle.</summary>
        private const float Slant = 0.4f;

        /// <summary>Points around the foot, as drawn on the map.</summary>
        public IEnumerable<SKPoint> Rim => Enumerable.Range(0, 12).Select(i => MathF.Tau * i / 12).Select(angle => new SKPoint(
            Foot.X * Units.PixelsPerUnit + Width * MathF.Cos(angle), -Foot.Y * Units.PixelsPerUnit + Width * Slant * MathF.Sin(angle)));

        public bool Touches(Place other)
        {
            if (Board is not null && other.Board is not null && Board != other.Board) return false;
            var way = (other.Foot - Foot) * Units.PixelsPerUnit;
            return new Vector2(way.X, way.Y / Slant).Length() < Width + other.Width;
        }

        /// <summary>Name and position on the map, in pixels from the upper left corner.</summary>
        public override string ToString() => $"{Name} at {Foot.X * Units.PixelsPerUnit:0},{MapHeight - Foot.Y * Units.PixelsPerUnit:0}";
    }
}
