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

    /// <summary>Before the wall of the fortress.</summary>
    public static Element Castle() =>
        Make("castle", "stone", hasWall: true, new(0x8f, 0xbf, 0xd2), new(0x9d, 0xb4, 0x78), new(0xa8, 0x98, 0x94));

    /// <summary>Where the king's way begins.</summary>
    public static Element Beach() =>
        Make("beach", "sand", hasWall: false, new(0x8f, 0xcf, 0xd2), new(0x5f, 0xae, 0xae), new(0xd2, 0xa8, 0x70));

    /// <summary>All lands side by side, from far away.</summary>
    public static Element AllLands()
    {
        var lands = new Group("lands");
        lands.Add(new Sheen { Colour = new(0x8f, 0xcf, 0xd2) }.Sized(Width, Width).At(Anchor.Middle, 0, 218 + Width / 2));
        AddSky(lands, "beach", -140);
        foreach (var land in (string[])["sea", "castle", "fortress", "snow", "meadow", "beach"])
            lands.Add(new Cutout($"films/lands#lands-{land}").At(Anchor.Middle, -640, 360));
        (string Thing, float X, float Y, float Size)[] things =
        [
            ("beach/things/palm-1", -600, -225, 0.9f), ("beach/things/sandcastle", -430, -250, 0.8f), ("meadow/things/tree-1", -240, -165, 0.8f),
            ("snow/things/fir-1", 60, -110, 0.8f), ("snow/things/fir-2", 230, -140, 0.7f), ("castle/things/ball-tree", 300, -40, 0.7f),
        ];
        foreach (var (thing, x, y, size) in things) lands.Add(Scaled(new Cutout(thing), size).At(Anchor.Middle, x, y));
        return lands;
    }

    /// <param name="place">Such as "castle".</param>
    /// <param name="ground">What its squares are made of, such as "stone".</param>
    /// <param name="hasWall">Whether a wall closes the land behind the board.</param>
    /// <param name="sky">The colour high above.</param>
    /// <param name="land">That of the land far below.</param>
    /// <param name="side">That of the side of the board.</param>
    private static Group Make(string place, string ground, bool hasWall, SKColor sky, SKColor land, SKColor side)
    {
        var terrace = new Group(place);
        // A high window shows more of both.
        terrace.Add(new Sheen { Colour = sky }.Sized(Width, Width).At(Anchor.Middle, 0, Horizon + 358 + Width / 2));
        terrace.Add(new Sheen { Colour = land }.Sized(Width, Width).At(Anchor.Middle, 0, Horizon - 716 - Width / 2));
        var depth = hasWall ? "land#land-depth" : "water#water-depth";
        for (var x = -3; x < 3; x++) terrace.Add(new Cutout($"{place}/{depth}").At(Anchor.Middle, 640 * x, Horizon + 2));
        AddSky(terrace, place, Horizon);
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
            for (var i = -16; i < 20; i++) terrace.Add(Scaled(new Cutout($"{place}/walls#wall-1100"), 1).At(Anchor.Middle, 80 * i, Horizon - 20));
        }
        return terrace;
    }

    private static void AddSky(Group terrace, string place, float horizon)
    {
        for (var x = -1; x <= 1; x++)
        {
            terrace.Add(new Cutout($"{place}/far#far-sky").At(Anchor.Middle, 1278 * x - 640, horizon + 360));
            terrace.Add(new Cutout($"{place}/far#far-hills").At(Anchor.Middle, 1278 * x - 640, horizon + 360));
        }
        terrace.Add(new Cutout($"{place}/far#far-sun").At(Anchor.Middle, -640, horizon + 360));
    }

    private static Cutout Scaled(Cutout cutout, float size)
    {
        cutout.Thing.Scale = new(size);
        return cutout;
    }
}
