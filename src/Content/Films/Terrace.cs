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
        // Paved all round: in the light of the evening a lawn would be grey.
        Make("castle", "stone", hasWall: true, "court", new(0x8f, 0xbf, 0xd2), new(0xcf, 0xc0, 0xb5),
        [
            ("castle/things/flag-day", -440, 92, 1.2f), ("castle/things/flag-day", 420, 92, 1.2f),
            ("castle/things/ball-tree", -574, 12, 1.35f), ("castle/things/ball-tree", 574, 12, 1.35f),
            // Off the board, where the villain stands, whom nobody has asked.
            ("castle/things/flag-day", 800, 92, 1.2f), ("castle/things/ball-tree", 1000, 24, 1.35f), ("castle/things/fountain", 960, -150, 1.7f),
            ("castle/things/lamp", -604, -150, 1.4f), ("castle/things/lamp", 604, -150, 1.4f),
            ("meadow/things/tulips-1", -580, -255, 1.5f), ("meadow/things/tulips-2", 580, -255, 1.5f),
        ]);

    /// <summary>Where the king's way begins.</summary>
    public static Element Beach() =>
        Make("beach", "sand", hasWall: false, "beach", new(0x8f, 0xcf, 0xd2), new(0x8f, 0xd6, 0xca),
        [
            ("beach/things/palm-1", -560, -20, 1.7f), ("beach/things/palm-2", 580, 5, 1.6f), ("beach/things/sandcastle", 548, -130, 1.2f),
            ("beach/things/sea-grass", -560, -170, 1.5f), ("beach/things/starfish", -545, -285, 1.5f), ("beach/things/shells", 556, -262, 1.1f),
        ]);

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
            ("beach/things/palm-1", -600, -228, 0.9f), ("beach/things/sandcastle", -500, -322, 0.8f), ("meadow/things/tree-1", -206, -176, 0.8f),
            ("snow/things/fir-1", 52, -128, 0.8f), ("snow/things/fir-2", 212, -136, 0.7f), ("castle/things/ball-tree", 326, -28, 0.7f),
        ];
        foreach (var (thing, x, y, size) in things) lands.Add(new Cutout(thing).Scaled(size).At(Anchor.Middle, x, y));
        return lands;
    }

    /// <param name="place">Such as "castle".</param>
    /// <param name="ground">What its squares are made of, such as "stone".</param>
    /// <param name="hasWall">Whether a wall closes the land behind the board.</param>
    /// <param name="around">What lies round the board, on the sheet of stages.</param>
    /// <param name="sky">The colour high above.</param>
    /// <param name="land">That of the land far below.</param>
    /// <param name="things">What stands beside the board, from the back to the front: where its feet are, and how large it is.</param>
    private static Group Make(string place, string ground, bool hasWall, string around, SKColor sky, SKColor land,
        (string Picture, float X, float Y, float Size)[] things)
    {
        var terrace = new Group(place);
        // A high window shows more of both.
        terrace.Add(new Sheen { Colour = sky }.Sized(Width, Width).At(Anchor.Middle, 0, Horizon + 358 + Width / 2));
        terrace.Add(new Sheen { Colour = land }.Sized(Width, Width).At(Anchor.Middle, 0, Horizon - (hasWall ? 0 : 716) - Width / 2));
        for (var x = -3; x < 3 && !hasWall; x++) terrace.Add(new Cutout($"{place}/water#water-depth").At(Anchor.Middle, 639 * x, Horizon + 2));
        AddSky(terrace, place, Horizon);
        terrace.Add(new Cutout($"films/stages#stages-{around}").At(Anchor.Middle, -640, 360));
        if (hasWall)
        {
            for (var i = -16; i < 20; i++) terrace.Add(new Cutout($"{place}/walls#wall-1100").Scaled(1).At(Anchor.Middle, 80 * i, Horizon - 20));
        }
        for (var row = 0; row < Rows; row++)
        {
            for (var column = 0; column < Columns; column++)
            {
                var name = $"{place}/tiles#{ground}-{((row + column) % 2 == 0 ? "light" : "dark")}-{(3 * row + column) % 4 + 1}";
                terrace.Add(Square(name, column, row));
            }
        }
        // The side of the board, as one sees it in play.
        for (var corner = 0; corner <= Columns; corner++)
        {
            var shape = corner == 0 ? "0100" : corner == Columns ? "1000" : "1100";
            terrace.Add(Square($"{place}/tiles#shore-{shape}", corner - 0.5f, Rows - 0.5f));
        }
        foreach (var (picture, x, y, size) in things) terrace.Add(new Cutout(picture).Scaled(size).At(Anchor.Middle, x, y));
        return terrace;
    }

    /// <summary>At the upper left corner of a square of the board.</summary>
    private static Cutout Square(string name, float column, float row) =>
        new Cutout(name).Scaled(Size).At(Anchor.Middle, (column - Columns / 2f) * 80 * Size, 60 - row * 72 * Size);

    private static void AddSky(Group terrace, string place, float horizon)
    {
        for (var x = -1; x <= 1; x++)
        {
            terrace.Add(new Cutout($"{place}/far#far-sky").At(Anchor.Middle, 1278 * x - 640, horizon + 360));
            terrace.Add(new Cutout($"{place}/far#far-hills").At(Anchor.Middle, 1278 * x - 640, horizon + 360));
        }
        terrace.Add(new Cutout($"{place}/far#far-sun").At(Anchor.Middle, -640, horizon + 360));
    }
}
