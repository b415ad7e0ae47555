using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>The opening cutscene: the villain wants to play, but is ignored. Its rage scatters the crowns and the friends.</summary>
public static class Opening
{
    /// <summary>Time in seconds after which the button to go on appears without a touch.</summary>
    public const double Timeout = 23;

    private static readonly SKColor Evening = new(0xd8, 0xb0, 0xd0);
    private static readonly SKColor Dusk = new(0x9c, 0x8c, 0xc8);

    private static readonly string[] Friends = ["king", "queen", "rook", "bishop", "knight", "pawn"];

    public static Cutscene Play() => new()
    {
        Backdrops =
        {
            ["terrace"] = CutsceneBackdrops.Castle,
            ["beach"] = CutsceneBackdrops.Beach,
            ["lands"] = CutsceneBackdrops.AllLands,
        },
        Cast = Cast(),
        Reactions = Enumerable.Range(0, 8).ToDictionary(i => $"flower {i}", _ => new Cue(0) { Height = 26, Duration = 0.35, Sound = "hop" }),
        Shots =
        [
            // The friends dance.
            new(4)
            {
                Backdrop = "terrace", Light = Evening, Music = "castle",
                Cues =
                [
                    new(0, "crowns") { Position = (0, 650) }, new(0, "parapet") { Position = (600, 118) },
                    .. Dance(),
                    new(2, "king") { Clip = "special", Sound = "hum-king" }, new(2.3, "queen") { Clip = "special", Sound = "hum-queen" },
                    .. Sing(0.3, Friends), .. Sing(2, Friends),
                ],
            },
            // The villain appears behind the wall and waves, but the friends don't look.
            new(4)
            {
                View = (330, 0, 1), Change = 1,
                Cues =
                [
                    new(0, "villain") { Position = (600, 160), Size = 0.3f, Opacity = 0, Duration = 0 },
                    new(0.8, "villain") { Opacity = 1, Size = 1.1f, MoveTo = (600, 195), Ease = Ease.BackOut, Clip = "enter", LooksLeft = true },
                    new(1.5, "king") { Clip = "happy", LooksLeft = true }, new(1.6, "queen") { Clip = "happy", LooksLeft = true },
                    .. Sing(0.4, "king", "bishop", "queen", "pawn"), .. Sing(2.2, "knight", "rook", "king", "queen"),
                ],
            },
            // Close-up: the villain gives up and sulks.
            new(1.4) { View = (600, 20, 1.6f), Change = 0.8, Light = Dusk, Cues = [new(0.2, "villain") { Clip = "sulk" }] },
            new(1.6) { Music = "", Cues = [new(0, "villain") { Clip = "stamp" }] },
            // The villain spins with rage until it causes a storm, which it did not intend.
            new(4)
            {
                View = (0, 0, 1), Change = 0.5,
                Cues =
                [
                    new(0, "villain") { MoveTo = (0, 170), Height = 60, Clip = "whirl", LooksLeft = false },
                    new(0.5, "parapet") { Opacity = 0, Duration = 0.2 },
                    .. new[] { 0.7, 1.2, 1.7, 2.2, 2.7 }.Select(at => new Cue(at, "villain") { Particles = Petals }),
                    new(0.3, "storm") { Position = (0, 180), Size = 0.6f, Opacity = 0, Duration = 0 },
                    new(0.35, "storm") { Size = 1.2f, Opacity = 0.9f, Rotation = 0, Duration = 1.5 },
                    .. Friends.Select((who, i) =>
                        new Cue(0.3 + 0.15 * i, who) { Spiral = (140, 620), Size = 0.9f, Duration = 3.1, Ease = Ease.QuadIn, Clip = "afraid" }),
                    .. Enumerable.Range(0, 5).Select(i => new Cue(1 + 0.2 * i, $"crown {i}")
                    {
                        Position = (52 * (i - 2), 640), Size = 1, MoveTo = (330 * (i - 2), 860), Height = 60, Duration = 1.2, Rotation = 200,
                        Sound = $"clink-{i % 3 + 1}",
                    }),
                    new(1, "crowns") { Opacity = 0, Duration = 0 }, new(1, "no crowns") { Position = (0, 650) },
                    new(0.6) { Sound = "fly" }, new(2.2) { Sound = "fly" }, new(3.7) { Sound = "vanish" },
                ],
            },
            // The friends and the villain fall into different lands, with one crown in each land.
            new(3.4)
            {
                Backdrop = "lands", SafeWidth = 1280, TurnsPage = true, Light = SKColors.White, VisibleActors = [],
                ViewFrom = (-170, -80, 1.35f), View = (0, 20, 0.94f), Change = 2.2,
                Cues =
                [
                    .. Fall("rook", -434, 113, 0.1, 0), .. Fall("knight", -262, 191, 0.5, 1), .. Fall("pawn", -146, 191, 0.65, null),
                    .. Fall("bishop", 40, 271, 1, 2), .. Fall("queen", 290, 341, 1.4, 3), .. Fall("villain", 458, 432, 1.9, 4, aside: 88, before: 4),
                    new(2.5) { Sound = "thud" },
                ],
            },
            // The villain has a game for two, but no partner.
            new(2.6)
            {
                Backdrop = "terrace", Light = Dusk, View = (0, 0, 1), VisibleActors = [],
                Cues =
                [
                    new(0, "villain") { Position = (0, 150), Size = 1.3f, Clip = "sulk" },
                    new(0, "crown 4") { Position = (240, 130), Size = 1.2f, Rotation = 0, Duration = 0 },
                    new(0, "night pawn") { Position = (-270, 110), Size = 0.4f }, new(0, "night king") { Position = (-190, 110), Size = 0.4f },
                ],
            },
            // Morning on the beach: the king has landed, with stars above its head.
            new(3)
            {
                Backdrop = "beach", TurnsPage = true, Light = SKColors.White, Music = "beach", VisibleActors = [],
                Cues =
                [
                    new(0, "no crowns") { Position = (0, 650) },
                    new(0.1, "king") { Position = CutsceneBackdrops.GetFeetPosition(0, 0), Size = 0.81f, Clip = "appear", Sound = "pop" },
                    new(1.1, "king") { Clip = "check" },
                    .. Enumerable.Range(0, 3).Select(i => new Cue(0.8 + 0.15 * i, $"star {i}")
                    {
                        Position = (74 * (i - 1), i == 1 ? 448 : 410), Size = 2, Rotation = 0, Opacity = 1, Duration = 0, Sound = $"bip-{i + 1}",
                    }),
                    .. Enumerable.Range(0, 3).Select(i => new Cue(1.3, $"star {i}") { Rotation = 180, Duration = 1.7, Ease = Ease.Linear }),
                ],
            },
            // Move markers show where the king can go.
            new(60)
            {
                Cues =
                [
                    .. Enumerable.Range(0, 3).Select(i => new Cue(0, $"star {i}") { Opacity = 0, Duration = 0.3 }),
                    .. ShowMoveMarkers(),
                    new(1, "king") { Clip = "happy", Sound = "hum-king" },
                ],
            },
        ],
    };

    private static Dictionary<string, Func<GameObject>> Cast()
    {
        var cast = new Dictionary<string, Func<GameObject>>
        {
            ["villain"] = () => CutsceneActors.Make("people/villain"),
            ["crowns"] = () => Ending.Tray(5),
            ["no crowns"] = () => Ending.Tray(0),
            ["storm"] = () => CutsceneActors.MakePicture("films/storm"),
            ["parapet"] = MakeParapet,
            ["night pawn"] = () => CutsceneActors.Make("pieces/pawn", "night"),
            ["night king"] = () => CutsceneActors.Make("pieces/king", "night"),
        };
        foreach (var friend in Friends) cast[friend] = () => CutsceneActors.Make($"pieces/{friend}");
        for (var i = 0; i < 8; i++)
        {
            cast[$"crown {i}"] = () => CutsceneActors.MakePicture("items/crown");
            cast[$"star {i}"] = () => CutsceneActors.MakePicture("effects/star");
            cast[$"flower {i}"] = () => CutsceneActors.MakePicture("markers/go");
        }
        return cast;
    }

    private static IEnumerable<Cue> Dance()
    {
        (string Who, float X, float Y)[] places =
            [("rook", -250, 280), ("bishop", 230, 290), ("king", -110, 170), ("queen", 110, 170), ("pawn", -330, 90), ("knight", 330, 90)];
        return places.Select(place => new Cue(0, place.Who) { Position = (place.X, place.Y), Size = 1.1f })
            .Concat(places.Select((place, i) => new Cue(0.15 * i, place.Who) { Clip = "happy" }));
    }

    /// <summary>Music notes rise from the characters, one after the other.</summary>
    private static IEnumerable<Cue> Sing(double at, params IEnumerable<string> who) =>
        who.Select((one, i) => new Cue(at + 0.25 * i, one) { Particles = Notes });

    private static Particles Notes() => new("effects/note")
    {
        Burst = 2,
        Speed = (0.6f, 1.2f),
        Direction = (50, 130),
        Life = (0.9f, 1.5f),
        Size = (1.4f, 1.8f),
    };

    private static Particles Petals() => new("effects/petal-coral", "effects/leaf", "effects/note", "effects/petal")
    {
        Burst = 14,
        Speed = (3, 7),
        Direction = (0, 360),
        Life = (0.8f, 1.4f),
        Size = (1.4f, 2.2f),
        Spin = (-300, 300),
    };

    /// <summary>Creates the low wall beside the court, behind which the villain appears.</summary>
    private static GameObject MakeParapet()
    {
        var wall = new GameObject("Wall");
        for (var i = -1; i <= 1; i++)
            wall.Add(new GameObject("Part",
                new Sprite($"castle/walls#wall-{(i > -1 ? 1 : 0)}{(i < 1 ? 1 : 0)}00") { Tint = Evening })
            { Position = new(i, 0) });
        wall.Scale = new(1.4f * Units.PixelsPerUnit);
        return new GameObject("Parapet") { wall };
    }

    /// <summary>Drops a character from the sky, and a crown beside it unless <paramref name="crown"/> is null.</summary>
    private static IEnumerable<Cue> Fall(string who, float x, float y, double at, int? crown, float aside = 58, float before = 52)
    {
        yield return new(at, who) { Position = (x, 900), Size = 0.5f, MoveTo = (x, y), Duration = 0.6, Ease = Ease.QuadIn, Rotation = 0 };
        yield return new(at + 0.6, who) { Clip = "appear", Sound = "pop" };
        if (crown is { } number)
        {
            yield return new(at + 0.1, $"crown {number}")
            {
                Position = (x + aside, 900),
                Size = 0.8f,
                Rotation = 0,
                MoveTo = (x + aside, y - before),
                Duration = 0.7,
                Ease = Ease.BounceOut,
            };
        }
    }

    /// <summary>Shows move markers on the cells around the king, one after the other.</summary>
    private static IEnumerable<Cue> ShowMoveMarkers()
    {
        (int X, int Y)[] round = [(0, 1), (1, 1), (1, 0), (1, -1), (0, -1), (-1, -1), (-1, 0), (-1, 1)];
        for (var i = 0; i < round.Length; i++)
        {
            var (x, y) = CutsceneBackdrops.GetCellCentre(round[i].X, round[i].Y);
            yield return new(0.12 * i, $"flower {i}") { Position = (x, i == 0 ? y + CutsceneBackdrops.LiftAbove() : y), Size = 0 };
            yield return new(0.12 * i + 0.01, $"flower {i}")
            {
                Size = 1.5f,
                Rotation = 0,
                Duration = 0.3,
                Ease = Ease.BackOut,
                Sound = i % 2 == 0 ? "bloom" : null,
            };
        }
    }
}
