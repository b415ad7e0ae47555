using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// The final cutscene: the villain was angry only because it wanted to be invited to play. Mirrors the opening, where it waves unnoticed.
/// </summary>
public static class Ending
{
    /// <summary>Time in seconds after which the button to go on appears without a touch.</summary>
    public const double Timeout = 20.5;

    /// <summary>Width of the stage that shows the whole group picture.</summary>
    private const float GroupWidth = 1180;

    /// <summary>Volume of the clips while many characters move at once. Louder ones would drown the music.</summary>
    private const float CrowdVolume = 0.2f;

    private static readonly SKColor Evening = new(0xd0, 0xa8, 0xd0);

    /// <summary>Characters that the king has met, with their walking and happy clips.</summary>
    private static readonly Dictionary<string, (string Drawing, string Walk, string Joy)> Friends = new()
    {
        ["rabbit"] = ("people/rabbit", "leap", "happy"),
        ["snail"] = ("meadow/snail", "walk", "peep"),
        ["bee"] = ("meadow/bee", "walk", "dance"),
        ["penguin"] = ("snow/penguin", "walk", "idle"),
        ["mouse"] = ("castle/mouse", "walk", "squeak"),
        ["ghost"] = ("castle/ghost", "walk", "boo"),
        ["guard"] = ("castle/guard", "walk", "salute"),
        ["mole"] = ("meadow/mole", "giggle", "giggle"),
        ["crab"] = ("beach/crab", "walk", "pinch"),
        ["seller"] = ("people/seller", "walk", "happy"),
        ["seal"] = ("snow/seal", "bounce", "bounce"),
        ["jellyfish"] = ("beach/jellyfish", "bounce", "bounce"),
        ["urchin"] = ("beach/urchin", "giggle", "giggle"),
        ["octopus"] = ("beach/octopus", "happy", "happy"),
        ["lighthouse"] = ("beach/lighthouse", "idle", "idle"),
        ["snowman"] = ("snow/snowman", "giggle", "giggle"),
    };

    private static readonly string[] Pieces = ["king", "queen", "rook", "bishop", "knight", "pawn"];

    public static Cutscene Play() => new()
    {
        Backdrops =
        {
            ["terrace"] = CutsceneBackdrops.Castle,
            ["table"] = () => new SolidColour { Colour = new(0xb4, 0x70, 0x55) }.Fill(-2000, -2000, -2000, -2000),
        },
        SafeWidth = 1120,
        Cast = Cast(),
        Shots =
        [
            // The villain sits with its back to the others.
            new(3)
            {
                Backdrop = "terrace", Light = Evening, Music = "",
                Cues =
                [
                    new(0, "tray") { Position = (0, 650) },
                    new(0, "villain") { Position = (270, 130), Size = 1.35f, Clip = "sulk", LooksLeft = false },
                    new(0, "king") { Position = (-300, 130), Size = 1.25f },
                    new(0, "queen") { Position = (-400, 250), Size = 1.15f },
                    new(0, "knight") { Position = (-435, 70), Size = 1.15f, LooksLeft = false },
                    new(1.2, "queen") { LooksLeft = false, Clip = "check" },
                    new(1.8, "king") { MoveTo = (-200, 130), Clip = "walk" },
                ],
            },
            // The king offers the villain the cell between them. The villain can't believe it.
            new(3)
            {
                Cues =
                [
                    new(0, "king") { Clip = "special" },
                    new(0.9, "flower") { Position = (50, 150), Size = 0 },
                    new(0.9, "flower") { Size = 2, Rotation = 0, Duration = 0.4, Ease = Ease.BackOut, Sound = "bloom" },
                    new(1.4, "villain") { Clip = "check", LooksLeft = true },
                    new(2.1, "villain") { LooksLeft = false },
                    new(2.6, "villain") { LooksLeft = true },
                ],
            },
            // The villain hops onto the move marker and is no longer angry.
            new(3)
            {
                Music = "title", Light = SKColors.White, View = (40, -10, 1.25f), Change = 1.5,
                VisibleActors = ["villain", "king", "flower"],
                Cues =
                [
                    new(0, "villain") { MoveTo = (60, 130), Height = 70, Clip = "walk", Sound = "hop" },
                    new(0.5, "flower") { Opacity = 0, Rotation = 0, Duration = 0.2 },
                    new(0.5, "villain") { Clip = "give-in", LooksLeft = false, Particles = Hearts },
                    new(1.6, "king") { Clip = "happy" },
                    new(1.9, "villain") { Sound = "hum-villain", Particles = Hearts },
                ],
            },
            // The gate opens, and the friends walk in.
            new(4)
            {
                View = (0, 0, 1), VisibleActors = ["gate"],
                Cues =
                [
                    new(0, "gate") { Position = (470, 330), Size = 1.9f, Clip = "open" },
                    .. Parade(["rabbit", "snail", "bee", "penguin", "mouse", "ghost"], 660, -465, 260),
                    .. Parade(["guard", "mole", "crab", "seller", "seal", "jellyfish", "urchin"], -720, 465, 70),
                    .. ((string[])["squeak", "boing", "clank", "bee", "plop"]).Select((sound, i) => new Cue(0.6 + 0.5 * i) { Sound = sound, Volume = 0.6f }),
                ],
            },
            // Group picture of both teams.
            new(2)
            {
                SafeWidth = GroupWidth, VisibleActors = [],
                Cues =
                [
                    new(0, "tray") { Position = (0, 650), Sound = "won" },
                    .. Group(CrowdVolume),
                    new(0, "sky") { Position = (0, 480) },
                    new(0.2, "sky") { Particles = Confetti }, new(0.9, "sky") { Particles = Confetti },
                ],
            },
            // The crab has stolen the king's crown again.
            new(3)
            {
                VisibleActors = [],
                Cues =
                [
                    new(0, "crab") { Position = (0, 90), Size = 1.9f, Clip = "pinch" },
                    new(0, "king") { Position = (-330, 120), Size = 1.2f, LooksLeft = false },
                    new(0, "villain") { Position = (330, 120), Size = 1.2f, LooksLeft = true },
                    new(0.4, "king") { HideParts = "hat", Clip = "check" },
                    new(0.4, "crab") { Clip = "crown" },
                    new(1.5, "villain") { AdditiveClip = "happy", Sound = "giggle" },
                    new(2, "king") { Clip = "happy", Sound = "giggle" },
                ],
            },
            // The group picture lies on a table, as a photo for the album.
            new(2)
            {
                // A closer view, with a stage that fits the photo instead of the terrace.
                PhotoBackdrop = "table", View = (0, -34, 1.08f), SafeWidth = 960, VisibleActors = [],
                Cues =
                [
                    .. Group(0),
                    new(0.1) { Sound = "card" },
                ],
            },
            // One place in the group is free. The villain keeps waving until the player goes on.
            new(60)
            {
                PhotoBackdrop = "", View = (0, 0, 1), Music = "castle", VisibleActors = [],
                Cues =
                [
                    new(0, "tray") { Position = (0, 650) },
                    new(0, "villain") { Position = (-40, 280), Size = 1.2f, LooksLeft = false },
                    new(0, "bishop") { Position = (-455, 262), Size = 0.85f }, new(0, "pawn") { Position = (-338, 262), Size = 0.85f },
                    new(0, "night rook") { Position = (-212, 250), Size = 0.85f }, new(0, "night pawn") { Position = (160, 250), Size = 0.85f },
                    new(0, "rook") { Position = (-420, 50), Size = 1 }, new(0, "knight") { Position = (-260, 50), Size = 1 },
                    new(0, "king") { Position = (-100, 50), Size = 1, ShowParts = "hat" }, new(0, "queen") { Position = (60, 50), Size = 1 },
                    .. Enumerable.Range(0, 12).Select(time => new Cue(0.5 + 5 * time, "villain") { AdditiveClip = "enter" }),
                ],
            },
        ],
    };

    private static Dictionary<string, Func<GameObject>> Cast()
    {
        var cast = new Dictionary<string, Func<GameObject>>
        {
            ["villain"] = () => CutsceneActors.Make("people/villain"),
            ["flower"] = () => CutsceneActors.MakePicture("markers/go"),
            ["gate"] = () => CutsceneActors.MakeThing("castle/things/gate"),
            ["tray"] = () => Tray(5),
            ["sky"] = () => new GameObject("Sky"),
        };
        foreach (var (name, friend) in Friends) cast[name] = () => CutsceneActors.Make(friend.Drawing);
        cast["rabbit"] = () =>
        {
            // The rabbit's ear has healed by now, so hide the bandage.
            var rabbit = CutsceneActors.Make("people/rabbit");
            rabbit.FindBelow<Puppet>()!.Show("bandage", false);
            return rabbit;
        };
        foreach (var piece in Pieces)
        {
            cast[piece] = () => CutsceneActors.Make($"pieces/{piece}", isDressed: true);
            cast["night " + piece] = () => CutsceneActors.Make($"pieces/{piece}", "night");
        }
        return cast;
    }

    /// <summary>Creates the tray with five places for crowns, as in the game.</summary>
    /// <param name="crowns">Number of filled places.</param>
    public static GameObject Tray(int crowns)
    {
        var tray = new Image("tray").Sized(300, 76).At(Anchor.Middle);
        for (var i = 0; i < 5; i++)
            tray.Add(new Image(i < crowns ? "place-crown" : "place-no-crown").Sized(46, i < crowns ? 32 : 26).At(Anchor.Middle, 52 * (i - 2), 2));
        return tray.GameObject;
    }

    /// <summary>
    /// Characters walk in one behind the other, each with its own clip, until they stand side by side. The first stops at
    /// <paramref name="to"/>, the last one equally far from the middle on the other side.
    /// </summary>
    private static IEnumerable<Cue> Parade(IReadOnlyList<string> who, float from, float to, float y)
    {
        const double arrival = 3.6;
        for (var i = 0; i < who.Count; i++)
        {
            var end = to * (1 - 2f * i / (who.Count - 1));
            // All walk at the same speed. Otherwise they would start as a crowd and hide each other.
            var seconds = 3.4 * (end - from) / (to - from);
            yield return new(arrival - seconds, who[i])
            {
                Position = (from, y),
                Size = 0.9f,
                MoveTo = (end, y),
                Duration = seconds,
                Ease = Ease.Linear,
                LooksLeft = to < from,
            };
            for (var time = arrival - seconds; time < 3.5; time += 0.6) yield return new(time, who[i]) { Clip = Friends[who[i]].Walk, Volume = CrowdVolume };
        }
    }

    /// <summary>Places both teams in three rows, the king in the middle of the front one. No character hides the face of another.</summary>
    /// <param name="volume">Volume of their clips.</param>
    private static IEnumerable<Cue> Group(float volume) =>
    [
        .. Row(["lighthouse", "rook", "bishop"], -368, 322, 120, 0.78f, volume), .. Row(["octopus"], -4, 342, 0, 0.76f, volume),
        .. Row(["knight", "snowman", "guard", "ghost"], 324, 322, 108, 0.78f, volume),
        .. Row(["rabbit", "night pawn", "pawn", "night rook", "night king", "night queen", "seller", "mouse", "penguin", "bee"], 0, 174, 112, 0.78f, volume),
        .. Row(["urchin", "crab", "snail", "villain", "king", "queen", "mole", "seal", "jellyfish"], 0, 30, 118, 0.82f, volume),
    ];

    /// <summary>Places characters side by side, with their happy clips. Every second one stands farther back, so that no arm covers a face.</summary>
    private static IEnumerable<Cue> Row(IReadOnlyList<string> who, float middle, float y, float gap, float size, float volume) => who.Select((name, place) =>
    {
        var cue = new Cue(0, name) { Position = (middle + (place - (who.Count - 1) / 2f) * gap, y + (place % 2 == 0 ? -6 : 6)), Size = size, Volume = volume };
        if (name == "king") cue = cue with { ShowParts = "hat" };
        if (name == "villain") return cue with { AdditiveClip = "happy" };
        return cue with { Clip = Friends.TryGetValue(name, out var friend) ? friend.Joy : "happy" };
    });

    private static Particles Hearts() => new("effects/heart")
    {
        Burst = 6,
        Area = new(3, 1),
        Speed = (0.6f, 1.3f),
        Direction = (60, 120),
        Life = (1, 1.8f),
        Size = (1, 1.8f),
    };

    private static Particles Confetti() => new("effects/confetti-coral", "effects/confetti-gold", "effects/confetti-green", "effects/star")
    {
        Burst = 70,
        Area = new(12, 1),
        Speed = (2, 6),
        Direction = (40, 140),
        Acceleration = new(0, -5),
        Life = (1.2f, 2.2f),
        Spin = (-300, 300),
    };
}
