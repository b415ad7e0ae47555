using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>Backdrops of the cutscenes: sky, land and a board in close-up.</summary>
public static class CutsceneBackdrops
{
    /// <summary>Scale of the cells, relative to a board in play.</summary>
    private const float Size = 1.8f;

    /// <summary>Height of the horizon above the middle of the stage.</summary>
    private const float Horizon = 92;

    /// <summary>Size of the plain sky and ground, enough for the widest window.</summary>
    private const float Width = 4000;

    private const int Columns = 7;
    private const int Rows = 3;

    /// <summary>Height of the board's far edge above the middle of the stage.</summary>
    private const float FarEdge = 60;

    /// <summary>The castle court, in front of the fortress wall.</summary>
    public static Element Castle() =>
        // Paved all round, because a lawn would look grey in the evening light.
        Make("castle", "stone", hasWall: true, "court", new(0x8f, 0xbf, 0xd2), new(0xcf, 0xc0, 0xb5),
        [
            ("castle/things/flag-day", -440, 92, 1.2f), ("castle/things/flag-day", 420, 92, 1.2f),
            ("castle/things/ball-tree", -574, 12, 1.35f), ("castle/things/ball-tree", 574, 12, 1.35f),
            // Right of the board, where the villain stands in the opening because it was not invited.
            ("castle/things/flag-day", 800, 92, 1.2f), ("castle/things/ball-tree", 1000, 24, 1.35f), ("castle/things/fountain", 960, -150, 1.7f),
            ("castle/things/lamp", -604, -150, 1.4f), ("castle/things/lamp", 604, -150, 1.4f),
            ("meadow/things/tulips-1", -580, -255, 1.5f), ("meadow/things/tulips-2", 580, -255, 1.5f),
            // Only visible in tall windows.
            ("castle/things/ball-tree", -340, -700, 2), ("castle/things/ball-tree", 340, -700, 2),
            ("meadow/things/tulips-1", -210, -760, 2), ("meadow/things/tulips-2", 210, -760, 2),
        ]);

    /// <summary>The beach where the king's journey begins.</summary>
    public static Element Beach() =>
        Make("beach", "sand", hasWall: false, "beach", new(0x8f, 0xcf, 0xd2), new(0x8f, 0xd6, 0xca),
        [
            ("beach/things/palm-1", -560, -20, 1.7f), ("beach/things/palm-2", 580, 5, 1.6f), ("beach/things/sandcastle", 548, -130, 1.2f),
            ("beach/things/sea-grass", -560, -170, 1.5f), ("beach/things/starfish", -545, -285, 1.5f), ("beach/things/shells", 556, -262, 1.1f),
            // Only visible in tall windows.
            ("beach/things/boat", -330, -520, 1.9f), ("beach/things/buoy", 350, -720, 1.8f),
        ]);

    /// <summary>Returns the middle of a cell as a cue position. Counts columns to the right and rows up from the middle cell.</summary>
    public static (float X, float Y) GetCellCentre(int column, int row) =>
        (80 * Size * column, Units.ReferenceSize.Y / 2 + FarEdge - 72 * Size * (Rows / 2f - row));

    /// <summary>Returns the position for the feet of a piece on a cell, counted as in <see cref="GetCellCentre"/>.</summary>
    public static (float X, float Y) GetFeetPosition(int column, int row) => GetCellCentre(column, row) with { Y = GetCellCentre(column, row).Y - 26 * Size };

    /// <summary>Returns how much to raise a marker behind a piece, as in play.</summary>
    /// <param name="size">Scale of the board, relative to a board in play.</param>
    public static float LiftAbove(float size = Size) => BoardMarkers.LiftAbove * Units.PixelsPerUnit * size;

    /// <summary>All lands from afar, each with its own small board, from the beach in front up to the castle at the back.</summary>
    public static Element AllLands()
    {
        const float HorizonOfLands = 74;
        var lands = MakeLandscape("beach", HorizonOfLands, new(0x8f, 0xcf, 0xd2), new(0x8f, 0xd6, 0xca), "water");
        foreach (var cloud in (int[])[3, 4]) lands.Add(new FixedSizeImage($"beach/far#far-cloud-{cloud}").At(Anchor.Middle, -640, HorizonOfLands + 360));
        for (var x = -1; x <= 1; x++)
        {
            for (var wave = 1; wave <= 3; wave++) lands.AddPictures(($"beach/water#water-waves-{wave}", 640 * x, HorizonOfLands - 390, 1));
        }
        Draw("sea", "fortress", "keep");
        lands.AddPictures(("castle/things/flag-night", 478, 222, 0.7f));
        Draw("castle");
        for (var i = 0; i < 5; i++) lands.AddPictures(($"castle/walls#wall-{(i > 0 ? 1 : 0)}{(i < 4 ? 1 : 0)}00", 194 + 48 * i, 40, 0.6f));
        Build("castle", "stone", 290, 26);
        lands.AddPictures(("castle/things/ball-tree", 146, -10, 0.6f), ("castle/things/lamp", 430, -8, 0.6f), ("meadow/things/tulips-2", 420, -56, 0.6f));
        Draw("snow");
        Build("snow", "snow", 40, -44);
        lands.AddPictures(("snow/things/fir-1", -104, -70, 0.7f), ("snow/things/fir-2", 178, -74, 0.7f), ("snow/things/rock-1", -92, -126, 0.5f));
        Draw("meadow");
        Build("meadow", "grass", -204, -124);
        lands.AddPictures(("meadow/things/tree-1", -354, -146, 0.6f), ("meadow/things/bush-1", -62, -136, 0.6f), ("meadow/things/tulips-1", -68, -200, 0.7f),
            ("meadow/things/tuft", -330, -200, 0.7f));
        Draw("beach");
        Build("beach", "sand", -434, -202);
        lands.AddPictures(("beach/things/palm-1", -572, -232, 0.7f), ("beach/things/sandcastle", -298, -266, 0.6f), ("beach/things/starfish", -560, -292, 0.7f),
            ("beach/things/boat", 398, -296, 0.9f));
        return lands;

        void Draw(params string[] parts)
        {
            foreach (var part in parts) lands.Add(new FixedSizeImage($"films/lands#lands-{part}").At(Anchor.Middle, -640, 360));
        }

        void Build(string place, string ground, float x, float y) => AddBoard(lands, place, ground, 3, 2, 0.72f, x, y);
    }

    /// <summary>Adds the cells of a board as in play, with the side of the board below them.</summary>
    /// <param name="place">Folder of the landscape, such as "castle".</param>
    /// <param name="ground">Ground of the cells, such as "stone".</param>
    /// <param name="size">Scale, relative to a board in play.</param>
    /// <param name="x">Middle of the far edge, from the middle of the stage to the right.</param>
    /// <param name="y">Height of the far edge above the middle of the stage.</param>
    public static void AddBoard(Group land, string place, string ground, int columns, int rows, float size, float x, float y)
    {
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
                Add($"{ground}-{((row + column) % 2 == 0 ? "light" : "dark")}-{(3 * row + column) % 4 + 1}", column, row);
        }
        for (var corner = 0; corner <= columns; corner++)
            Add($"shore-{(corner == 0 ? "0100" : corner == columns ? "1000" : "1100")}", corner - 0.5f, rows - 0.5f);

        void Add(string tile, float column, float row) => land.Add(new FixedSizeImage($"{place}/tiles#{tile}").Scaled(size)
            .At(Anchor.Middle, x + (column - columns / 2f) * 80 * size, y - row * 72 * size));
    }

    /// <summary>Adds objects by the position of their feet, from the middle of the stage, and their scale relative to play.</summary>
    public static Group AddPictures(this Group land, params (string Picture, float X, float Y, float Size)[] things)
    {
        foreach (var (picture, x, y, size) in things) land.Add(new FixedSizeImage(picture).Scaled(size).At(Anchor.Middle, x, y));
        return land;
    }

    /// <param name="place">Folder of the landscape, such as "castle".</param>
    /// <param name="ground">Ground of the cells, such as "stone".</param>
    /// <param name="hasWall">Whether a wall stands behind the board.</param>
    /// <param name="around">Name of the surroundings of the board, on the sheet "films/stages".</param>
    /// <param name="sky">Plain colour above the pictures.</param>
    /// <param name="land">Plain colour below the pictures.</param>
    /// <param name="things">Objects beside the board, from back to front, as in <see cref="AddPictures"/>.</param>
    private static Group Make(string place, string ground, bool hasWall, string around, SKColor sky, SKColor land,
        (string Picture, float X, float Y, float Size)[] things)
    {
        var terrace = MakeLandscape(place, Horizon, sky, land, hasWall ? null : "water");
        terrace.Add(new FixedSizeImage($"films/stages#stages-{around}").At(Anchor.Middle, -640, 360));
        if (hasWall)
        {
            for (var i = -16; i < 20; i++) terrace.AddPictures(($"{place}/walls#wall-1100", 80 * i, Horizon - 20, 1));
        }
        AddBoard(terrace, place, ground, Columns, Rows, Size, 0, FarEdge);
        return terrace.AddPictures(things);
    }

    /// <summary>A landscape up to the horizon. It extends beyond all sides of the stage, because tall windows show more of it.</summary>
    /// <param name="place">Folder of the landscape, such as "castle".</param>
    /// <param name="horizon">Height above the middle of the stage.</param>
    /// <param name="sky">Plain colour above the pictures.</param>
    /// <param name="below">Plain colour below the pictures.</param>
    /// <param name="cover">"land" or "water", as around the boards; null for the plain colour only.</param>
    public static Group MakeLandscape(string place, float horizon, SKColor sky, SKColor below, string? cover = "land")
    {
        var land = new Group(place);
        Add(new SolidColour { Colour = sky }.Sized(Width, Width), 0, 358 + Width / 2);
        Add(new SolidColour { Colour = below }.Sized(Width, Width), 0, (cover is null ? 0 : -716) - Width / 2);
        for (var x = -3; x < 3 && cover is not null; x++) Add(new FixedSizeImage($"{place}/{cover}#{cover}-depth"), 639 * x, 2);
        for (var x = -3; x < 3 && cover == "land"; x++) Add(new FixedSizeImage($"{place}/land#land-marks"), 640 * x + 320, -380);
        for (var x = -1; x <= 1; x++)
        {
            Add(new FixedSizeImage($"{place}/far#far-sky"), 1278 * x - 640, 360);
            Add(new FixedSizeImage($"{place}/far#far-hills"), 1278 * x - 640, 360);
        }
        Add(new FixedSizeImage($"{place}/far#far-sun"), -640, 360);
        return land;

        void Add(Element one, float x, float y) => land.Add(one.At(Anchor.Middle, x, horizon + y));
    }
}
