using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>A place of the films: sky, land and a board on it, seen from nearby.</summary>
public static class Terrace
{
    /// <summary>Of its drawing, how large squares and walls are.</summary>
    private const float Size = 1.8f;

    /// <summary>Above the middle of the stage.</summary>
    private const float Horizon = 92;

    /// <summary>Of the widest window.</summary>
    private const float Width = 4000;

    private const int Columns = 7;
    private const int Rows = 3;

    /// <param name="place">Such as "castle".</param>
    /// <param name="ground">What its squares are made of, such as "stone".</param>
    /// <param name="hasWall">Whether a wall closes the land behind the board.</param>
    /// <param name="sky">The colour high above.</param>
    /// <param name="land">That of the land far below.</param>
    /// <param name="side">That of the side of the board.</param>
    public static Element Make(string place, string ground, bool hasWall, SKColor sky, SKColor land, SKColor side)
    {
        var terrace = new Group(place);
        // A high window shows more of both.
        terrace.Add(new Sheen { Colour = sky }.Sized(Width, Width).At(Anchor.Middle, 0, Horizon + 358 + Width / 2));
        terrace.Add(new Sheen { Colour = land }.Sized(Width, Width).At(Anchor.Middle, 0, Horizon - 716 - Width / 2));
        for (var x = -3; x < 3; x++) terrace.Add(new Cutout($"{place}/land#land-depth").At(Anchor.Middle, 640 * x, Horizon + 2));
        for (var x = -1; x <= 1; x++)
        {
            terrace.Add(new Cutout($"{place}/far#far-sky").At(Anchor.Middle, 1278 * x - 640, Horizon + 360));
            terrace.Add(new Cutout($"{place}/far#far-hills").At(Anchor.Middle, 1278 * x - 640, Horizon + 360));
        }
        terrace.Add(new Cutout($"{place}/far#far-sun").At(Anchor.Middle, -640, Horizon + 360));
        for (var row = 0; row < Rows; row++)
        {
            for (var column = 0; column < Columns; column++)
            {
                var name = $"{place}/tiles#{ground}-{((row + column) % 2 == 0 ? "light" : "dark")}-{(3 * row + column) % 4 + 1}";
                terrace.Add(Scaled(new Cutout(name), Size).At(Anchor.Middle, (column - Columns / 2f) * 80 * Size, 60 - row * 72 * Size));
            }
        }
        // The side of the board, in the shade.
        terrace.Add(new Sheen { Colour = side }.Sized(Columns * 80 * Size, 16).At(Anchor.Middle, 0, 52 - Rows * 72 * Size));
        if (hasWall)
        {
            for (var i = -9; i < 9; i++) terrace.Add(Scaled(new Cutout($"{place}/walls#wall-1100"), 1).At(Anchor.Middle, 80 * i, Horizon - 20));
        }
        return terrace;
    }

    private static Cutout Scaled(Cutout cutout, float size)
    {
        cutout.Thing.Scale = new(size);
        return cutout;
    }
}
