/*
 * Registers and builds the film for parents, a list of eight timed shots with named backdrops and
 * named actors. AddTo hands Play to the catalogue, and Play gathers the backdrop functions, the
 * cast and the shots into one Cutscene. Strings tie these together: a shot picks its backdrop by
 * key, and a cue picks its actor by a key from Cast, such as "king" or "flower 2". Helpers such as
 * Touch, ShowPath and Crowns return batches of cues that are spread into the list of a shot. Cue
 * times start again from zero in each shot, and the moves on the large boards are laid out with
 * GetFeetPosition.
 */
namespace Pawnhollow.Content;

/// <summary>The film that introduces the game to parents. In half a minute, it shows the game instead of explaining it.</summary>
public static class ParentsFilm
{
    /// <summary>Scale of the large boards, relative to a board in play.</summary>
    private const float BoardSize = 1.35f;

    /// <summary>Height of the far edge of the large boards above the middle of the stage.</summary>
    private const float BoardEdge = 124;

    /// <summary>
    /// Cast makes a day and a night actor from each name, so a piece must be listed here before a
    /// shot can use it. The order also sets the wave of joy in the second shot: the king starts at
    /// 2.3 and each next piece 0.08 later, up to the pawn at 2.3 + 0.08 * 5 = 2.7.
    /// </summary>
    private static readonly string[] Pieces = ["king", "queen", "rook", "bishop", "knight", "pawn"];
    /// <summary>
    /// The arena shot places these at 96 * (place - 2), so five names run from -192 to 192 with the
    /// queen in the middle. With another number of names, the 2 must change too or the rows are off
    /// centre. The king is not in the list because that shot places both kings separately, larger
    /// and at the sides.
    /// </summary>
    private static readonly string[] Row = ["rook", "bishop", "queen", "knight", "pawn"];

    /// <summary>
    /// Play is passed as a method and not called, so registering the film builds no shots or actors
    /// yet.
    /// </summary>
    public static void AddTo(Catalogue content) => content.Add("parents", Play);

    /// <summary>
    /// The shot lengths add up to 3.5 + 4 + 4.5 + 4 + 4.5 + 3.5 + 3 + 3 = 30, the promised half
    /// minute, so a longer shot needs a shorter one elsewhere. A cue without an actor name carries
    /// only a sound. Some cues depend on each other's times: in the castle, the rook leaves at 1.06
    /// and travels for 0.27, so the night knight is thrown off its cell at 1.25, just before the
    /// rook arrives at 1.33. Move such cues together.
    /// </summary>
    private static Cutscene Play() => new()
    {
        Backdrops =
        {
            ["meadow"] = () => Meadow(174, Trees(30, 1.25f), land => CutsceneBackdrops.AddBoard(land, "meadow", "grass", 8, 4, BoardSize, 0, BoardEdge)),
            ["glade"] = () => Meadow(-30, Trees(-170, 1.5f), land => CutsceneBackdrops.AddBoard(land, "meadow", "grass", 7, 2, 1.35f, 0, -108)),
            ["row"] = () => Meadow(-30, Trees(-170, 1.5f), land => CutsceneBackdrops.AddBoard(land, "meadow", "grass", 6, 1, 2, 0, -132)),
            ["arena"] = () => Meadow(174, Trees(12, 1.2f), land => CutsceneBackdrops.AddBoard(land, "meadow", "grass", 8, 3, 1.2f, 0, 10)),
            ["beach"] = Beach,
            ["castle"] = Castle,
        },
        Cast = Cast(),
        Shots =
        [
            // A single small pawn on a large board.
            new(3.5)
            {
                // The first cue of an actor gives its position, and later cues name only what
                // changes, so the placing cue has to stay the earliest. The seven shots after this
                // one set VisibleActors to an empty list and place their actors again, even the
                // bushes. Change is as long as the shot or shorter in all eight shots.
                Backdrop = "meadow", Music = "title", Subtitle = "ParentsFilm.1", ViewFrom = (0, 0, 1), View = (0, -50, 1.25f), Change = 3.5,
                Cues =
                [
                    new(0, "bushes") { Position = (0, 0) },
                    new(0.4, "pawn") { Position = (0, 180), Size = 1.05f, Clip = "appear", Sound = "pop" },
                    new(1.2, "pawn") { Clip = "afraid" },
                    new(1.7, "pawn") { LooksLeft = true }, new(2.3, "pawn") { LooksLeft = false }, new(2.8, "pawn") { LooksLeft = true },
                ],
            },
            // The other pieces join the pawn: no child has to learn alone.
            new(4)
            {
                TurnsPage = true, Subtitle = "ParentsFilm.2", VisibleActors = [], ViewFrom = (0, 0, 1), View = (-20, -40, 1.12f), Change = 4,
                Cues =
                [
                    new(0, "bushes") { Position = (0, 0) },
                    new(0, "pawn") { Position = (-152, 192), Size = 0.94f, Clip = "check", LooksLeft = false },
                    .. ShowPiece(0.3, "rook", -354, 303, 0.98f), .. ShowPiece(0.6, "bishop", -214, 303, 0.98f), .. ShowPiece(0.9, "knight", 251, 303, 0.98f),
                    .. ShowPiece(1.2, "queen", 119, 214, 1.06f), .. ShowPiece(1.7, "king", -22, 172, 1.34f),
                    new(2.2) { Sound = "hum-king" },
                    .. Pieces.Select((who, place) => new Cue(2.3 + 0.08 * place, who) { Clip = "happy" }),
                ],
            },
            // Each touch moves the king by one cell, until it reaches the crown.
            new(4.5)
            {
                Backdrop = "beach", TurnsPage = true, Subtitle = "ParentsFilm.3", VisibleActors = [], ViewFrom = (-40, 20, 1.25f), View = (60, 20, 1.38f),
                Change = 4.5,
                Cues =
                [
                    new(0, "reeds") { Position = (0, 0) },
                    // As small as on a board in play, so that the marker behind the king can be seen.
                    new(0, "king") { Position = GetFeetPosition(3, 1), Size = 0.61f, Clip = "idle" },
                    new(0, "crown") { Position = GetFeetPosition(6, 1) with { Y = GetFeetPosition(6, 1).Y + 10 }, Size = 1.4f },
                    new(0, "hand") { Position = (200, -120), Size = 0.9f, Opacity = 1, Duration = 0 },
                    .. ShowMoveMarkers(0.4, 3),
                    .. Touch(1.2, 3), .. Touch(2.05, 4), .. Touch(2.9, 5),
                    new(3.3, "hand") { Opacity = 0, Duration = 0.2 },
                    new(3.4, "crown") { MoveTo = (270, 560), Size = 1, Duration = 0.5, Ease = Ease.QuadOut, Sound = "crown", Particles = Stars },
                    new(3.5, "king") { Clip = "happy" },
                    new(3.9, "crown") { Opacity = 0, Duration = 0.2 },
                ],
            },
            // Knight, rook and bishop show how each of them moves.
            new(4)
            {
                Backdrop = "meadow", TurnsPage = true, Subtitle = "ParentsFilm.4", VisibleActors = [], ViewFrom = (-150, 20, 1.15f),
                View = (0, 0, 1), Change = 3,
                Cues =
                [
                    new(0, "bushes") { Position = (0, 0) },
                    new(0, "rock") { Position = GetFeetPosition(1, 1), Size = 1.35f }, new(0, "bush") { Position = GetFeetPosition(7, 2), Size = 1.2f },
                    new(0, "knight") { Position = GetFeetPosition(1, 2), Size = 0.86f, Clip = "idle", LooksLeft = false },
                    new(0, "rook") { Position = GetFeetPosition(6, 1), Size = 0.84f, Clip = "idle", LooksLeft = true },
                    new(0, "bishop") { Position = GetFeetPosition(4, 2), Size = 0.84f, Clip = "idle" },
                    .. ShowPath(0.3, GetFeetPosition(1, 2), GetFeetPosition(2, 0), 150), new(0.7, "knight") { Clip = "walk" },
                    new(0.85, "knight") { MoveTo = GetFeetPosition(2, 0), Height = 150, Duration = 0.5, Ease = Ease.Linear, Sound = "hum-knight" },
                    new(1.4, "knight") { Clip = "happy" },
                    .. ShowPath(1.3, GetFeetPosition(6, 1), GetFeetPosition(3, 1)), new(1.6, "rook") { Clip = "walk" },
                    new(1.8, "rook") { MoveTo = GetFeetPosition(3, 1), Duration = 0.5, Ease = Ease.QuadInOut, Sound = "slide" },
                    new(2.4, "rook") { Clip = "happy" },
                    .. ShowPath(2.3, GetFeetPosition(4, 2), GetFeetPosition(6, 0)), new(2.6, "bishop") { Clip = "walk" },
                    new(2.8, "bishop") { MoveTo = GetFeetPosition(6, 0), Duration = 0.5, Ease = Ease.QuadInOut, Sound = "slide" },
                    new(3.4, "bishop") { Clip = "happy" },
                ],
            },
            // The captured knight is sad for a moment, then it wants to play again.
            new(4.5)
            {
                Backdrop = "castle", TurnsPage = true, Subtitle = "ParentsFilm.5", VisibleActors = [], ViewFrom = (0, 0, 1), View = (40, 10, 1.18f),
                Change = 1.6,
                Cues =
                [
                    new(0, "tubs") { Position = (0, 0) },
                    new(0, "blossom") { Position = (54, 340), Size = 1.9f },
                    new(0, "queen") { Position = GetFeetPosition(1, 2), Size = 0.86f, Clip = "idle", LooksLeft = false },
                    new(0, "rook") { Position = GetFeetPosition(2, 1), Size = 0.94f, Clip = "idle", LooksLeft = false },
                    new(0, "night knight") { Position = GetFeetPosition(4, 1), Size = 0.94f, LooksLeft = true, Clip = "angry" },
                    new(0, "night pawn") { Position = GetFeetPosition(6, 2), Size = 0.84f, LooksLeft = true, Clip = "check" },
                    new(0.8, "rook") { Clip = "attack" }, new(1.06, "rook") { MoveTo = GetFeetPosition(4, 1), Duration = 0.27, Ease = Ease.Linear },
                    new(1.25, "night knight") { MoveTo = (200, 330), Height = 60, Duration = 0.35, Clip = "sad" },
                    new(1.3, "blossom") { Opacity = 0, Duration = 0.2 },
                    new(1.4, "night pawn") { Clip = "sad" }, new(1.5, "rook") { Clip = "happy" }, new(1.5, "queen") { Clip = "happy" },
                    new(2.6, "night knight") { Clip = "happy", Sound = "giggle", Particles = Hearts }, new(2.9, "night pawn") { Clip = "happy" },
                ],
            },
            // Five crowns fall from the sky: as many as are hidden in the game.
            new(3.5)
            {
                Backdrop = "glade", TurnsPage = true, Subtitle = "ParentsFilm.6", VisibleActors = [], ViewFrom = (0, 0, 1.15f), View = (0, 0, 1), Change = 3.5,
                Cues =
                [
                    new(0, "bushes") { Position = (0, 0) },
                    new(0, "king") { Position = (0, 150), Size = 1.4f, Clip = "check" }, new(0, "pawn") { Position = (-210, 172), Size = 1, Clip = "idle" },
                    new(0, "queen") { Position = (215, 170), Size = 1.1f, Clip = "idle", LooksLeft = true },
                    new(0, "sky") { Position = (0, 700) },
                    .. Crowns(),
                    new(1, "king") { Clip = "happy" }, new(1.2, "pawn") { Clip = "happy" }, new(1.4, "queen") { Clip = "happy" },
                    new(1) { Sound = "won" }, new(1, "sky") { Particles = Petals },
                ],
            },
            // Both teams are happy together.
            new(3)
            {
                Backdrop = "arena", SafeWidth = 1280, TurnsPage = true, Subtitle = "ParentsFilm.7", VisibleActors = [], ViewFrom = (0, 0, 1),
                View = (0, 0, 1.06f), Change = 3,
                Cues =
                [
                    new(0, "bushes") { Position = (0, 0) },
                    .. Row.SelectMany((who, place) => (Cue[])
                    [
                        new(0, "night " + who) { Position = (96 * (place - 2), 290), Size = 0.6f },
                        new(0, who) { Position = (96 * (place - 2), 126), Size = 0.64f, Clip = "idle" },
                        new(0.7 + 0.1 * place, who) { Clip = "happy" }, new(1.7 + 0.1 * place, "night " + who) { Clip = "happy" },
                    ]),
                    new(0, "king") { Position = (-490, 130), Size = 1.3f, LooksLeft = false },
                    new(0, "night king") { Position = (490, 130), Size = 1.3f, LooksLeft = true },
                    new(0.3, "king") { Clip = "special", Sound = "hum-king" }, new(1.4, "night king") { Clip = "special", Sound = "hum-king" },
                ],
            },
            // All pieces line up below the name of the game. A small night pawn surprises the queen.
            new(3)
            {
                Backdrop = "row", SafeWidth = 1000, TurnsPage = true, Subtitle = "ParentsFilm.8", VisibleActors = [], ViewFrom = (0, 0, 1.08f),
                View = (0, 0, 1), Change = 2.5,
                Cues =
                [
                    new(0, "bushes") { Position = (0, 0) },
                    new(0, "name") { Position = (0, 1000), Size = 0.9f }, new(0, "sky") { Position = (0, 700) },
                    new(0.2, "name") { MoveTo = (0, 668), Duration = 0.6, Ease = Ease.BounceOut, Sound = "banner-up" },
                    .. ((string[])["rook", "knight", "king", "queen", "bishop", "pawn"]).SelectMany((who, place) => (Cue[])
                    [
                        new(0, who) { Position = (160 * place - 400, 140), Size = who == "king" ? 1.14f : 0.96f, Clip = "idle", LooksLeft = false },
                        new(0.3 + 0.12 * place, who) { Clip = "happy" },
                    ]),
                    new(0.5, "sky") { Particles = Petals },
                    new(1.3, "night pawn") { Position = (166, 108), Size = 0.62f, Clip = "appear", LooksLeft = true, Sound = "boing" },
                    new(1.45, "queen") { Clip = "check" }, new(1.6, "bishop") { LooksLeft = true },
                    new(1.9, "night pawn") { Clip = "happy", Sound = "giggle" },
                ],
            },
        ],
    };

    /// <summary>
    /// Maps each actor name used in the cues to a function that makes the actor. A new name in a
    /// cue needs an entry here with exactly the same spelling, including the space in names such as
    /// "night pawn" or "dot 3".
    /// </summary>
    private static Dictionary<string, Func<GameObject>> Cast()
    {
        // "sky" is an object without a picture: it only gives the petals a place to come from, at
        // a height of 700. "blossom" marks the piece to be captured and therefore shares its x of
        // 54 with the night knight on column 4.
        var cast = new Dictionary<string, Func<GameObject>>
        {
            ["hand"] = () => CutsceneActors.MakePicture("markers/hand"),
            ["blossom"] = () => CutsceneActors.MakePicture("markers/take"),
            ["rock"] = () => CutsceneActors.MakePicture("meadow/things/rock-1"),
            ["bush"] = () => CutsceneActors.MakePicture("meadow/things/bush-1"),
            ["name"] = () => CutsceneActors.MakePicture("interface/name"),
            ["crown"] = () => CutsceneActors.MakePicture("items/crown"),
            ["sky"] = () => new GameObject("Sky"),
            // Large foreground plants at the sides, where they cover no piece.
            ["bushes"] = () =>
                Front(("meadow/things/bush-2", -566, 0, 3.2f), ("meadow/things/bush-1", -438, -18, 2.4f), ("meadow/things/tulips-1", -360, -22, 1.7f),
                ("meadow/things/tall-grass", 408, -24, 1.7f), ("meadow/things/bush-1", 486, -12, 2.6f), ("meadow/things/bush-2", 604, 4, 3),
                // Only visible in tall windows.
                ("meadow/things/bush-2", -370, -350, 3.4f), ("meadow/things/tall-grass", -222, -380, 2.2f), ("meadow/things/tulips-2", 216, -386, 2.2f),
                ("meadow/things/bush-1", 350, -360, 3.2f)),
            ["reeds"] = () =>
                Front(("beach/things/tall-grass", -560, 74, 2), ("beach/things/rock-1", -472, 60, 1.6f), ("beach/things/sea-grass", -404, 50, 1.5f),
                ("beach/things/sea-grass", 436, 50, 1.5f), ("beach/things/rock-3", 504, 60, 1.7f), ("beach/things/tall-grass", 584, 74, 2),
                ("beach/things/boat", 150, -236, 2.2f)),
            ["tubs"] = () =>
                Front(("castle/things/ball-tree", -566, 80, 1.8f), ("castle/things/tall-grass", -470, 60, 1.6f), ("meadow/things/tulips-2", -400, 50, 1.5f),
                ("meadow/things/tulips-1", 420, 50, 1.5f), ("castle/things/tall-grass", 490, 60, 1.6f), ("castle/things/ball-tree", 584, 80, 1.8f),
                ("castle/things/ball-tree", -300, -310, 1.9f), ("castle/things/tall-grass", 280, -290, 2)),
        };
        // Eight flowers match the eight cells around the king in ShowMoveMarkers, which numbers
        // them 0 to 7. The functions do not use i, only the keys do, so it does no harm that all
        // passes of a for loop share one variable.
        for (var i = 0; i < 8; i++)
        {
            cast[$"flower {i}"] = () => CutsceneActors.MakePicture("markers/go");
            cast[$"crown {i}"] = () => CutsceneActors.MakePicture("items/crown");
        }
        // ShowPath works out its dot numbers from the start time of the path, so this count limits
        // how late a path can start. One that starts at 3.3 would begin with dot 18, which is not
        // in the cast.
        for (var i = 0; i < 18; i++) cast[$"dot {i}"] = () => CutsceneActors.MakePicture("films/dot");
        foreach (var piece in Pieces)
        {
            // Unlike the counter of a for loop, the foreach variable is new in each pass, so each
            // function keeps its own piece.
            cast[piece] = () => CutsceneActors.Make($"pieces/{piece}");
            cast["night " + piece] = () => CutsceneActors.Make($"pieces/{piece}", "night");
        }
        return cast;
    }

    /// <summary>
    /// Both trees stand outside the eight columns of a large board, whose outer pieces have their
    /// feet at -378 and 378. The right tree is 4 higher than the left one. The caller picks y to
    /// suit its horizon, for example 30 for a horizon of 174 and -170 for one of -30.
    /// </summary>
    private static (string, float, float, float)[] Trees(float y, float size) =>
        [("meadow/things/tree-1", -550, y, size), ("meadow/things/tree-2", 560, y + 4, size)];

    /// <param name="horizon">Height above the middle of the stage.</param>
    /// <param name="things">Objects beside the board.</param>
    /// <param name="build">Adds the board.</param>
    private static Group Meadow(float horizon, (string Picture, float X, float Y, float Size)[] things, Action<Group> build)
    {
        // The order is landscape, board, things, so the trees are added after the board. Beach and
        // Castle keep the same order.
        var meadow = CutsceneBackdrops.MakeLandscape("meadow", horizon, new(0x97, 0xd2, 0xd6), new(0x8b, 0xb2, 0x56));
        build(meadow);
        return meadow.AddPictures(things);
    }

    private static Group Beach()
    {
        var beach = CutsceneBackdrops.MakeLandscape("beach", 174, new(0x8f, 0xcf, 0xd2), new(0x8f, 0xd6, 0xca), "water");
        beach.AddPictures(("films/stages#stages-beach", -640, 424, 1));
        // This board has the same size and edge as those of "meadow" and "castle", which lets
        // GetFeetPosition serve all three. That method holds its 108 and 97 as plain numbers, so a
        // change of BoardSize or BoardEdge does not move the pieces: its numbers must be changed
        // along with them.
        CutsceneBackdrops.AddBoard(beach, "beach", "sand", 8, 4, BoardSize, 0, BoardEdge);
        return beach.AddPictures(("beach/things/palm-1", -520, -20, 1.5f), ("beach/things/palm-2", 530, 0, 1.4f), ("beach/things/rock-2", -378, -154, 1.4f));
    }

    private static Group Castle()
    {
        var castle = CutsceneBackdrops.MakeLandscape("castle", 174, new(0x8f, 0xbf, 0xd2), new(0x9d, 0xb4, 0x78));
        // 33 wall pictures, 80 apart, reach from -1280 to 1280. They go in before the board and
        // the flags.
        for (var x = -16; x <= 16; x++) castle.AddPictures(("castle/walls#wall-1100", 80 * x, 150, 1));
        CutsceneBackdrops.AddBoard(castle, "castle", "stone", 8, 4, BoardSize, 0, BoardEdge);
        // The day flag is on the left and the night flag on the right, the sides on which the two
        // teams stand in the castle shot.
        return castle.AddPictures(("castle/things/flag-day", -300, 152, 1), ("castle/things/flag-night", 300, 152, 1),
            ("castle/things/ball-tree", -540, 20, 1.3f), ("castle/things/lamp", 540, 10, 1.3f));
    }

    /// <summary>Creates a foreground layer of plants and other objects.</summary>
    private static GameObject Front(params (string Picture, float X, float Y, float Size)[] things)
    {
        // The whole layer is one actor. The cues place it at (0, 0), so the numbers in its list
        // can be read as positions in the shot, and moving the layer would shift all its objects
        // together.
        var front = new GameObject("Front");
        foreach (var (name, x, y, size) in things)
        {
            var gameObject = CutsceneActors.MakePicture(name);
            (gameObject.Position, gameObject.Scale) = (new(x, y), new(size));
            front.Add(gameObject);
        }
        return front;
    }

    /// <summary>Returns the position for the feet of a piece on a cell, counted from the upper left corner of the board.</summary>
    private static (float X, float Y) GetFeetPosition(int column, int row) => (108 * column - 378, 400 - 97 * row);

    /// <summary>
    /// A piece right of the middle looks left and any other looks right, so the group faces
    /// inwards: the rook at -354 looks right, the knight at 251 looks left. A piece at exactly 0
    /// looks right.
    /// </summary>
    private static IEnumerable<Cue> ShowPiece(double at, string who, float x, float y, float size) =>
        [new(at, who) { Position = (x, y), Size = size, Clip = "appear", Sound = "pop", LooksLeft = x > 0 }];

    /// <summary>Shows move markers on the eight cells around the king, which stands in the second row.</summary>
    private static IEnumerable<Cue> ShowMoveMarkers(double at, int column)
    {
        (int X, int Y)[] round = [(0, -1), (1, -1), (1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0), (-1, -1)];
        // The index names the flower and delays it by 0.04 per cell, so the ring opens clockwise
        // from the cell behind the king, with the last flower 0.28 after the first.
        foreach (var (i, (x, y)) in round.Index())
        {
            // The king's row is 1, so y = -1 gives row 0, the far one, at a height of 400. The
            // column must be between 1 and 6 to keep the whole ring on the eight columns. The film
            // uses 3, 4 and 5.
            var (left, up) = GetFeetPosition(column + x, 1 + y);
            // Flower 0 is straight behind the king and would be hidden by it, so it alone is
            // lifted further. The flower is moved at size 0, because it may still have its place
            // from the previous ring.
            yield return new(at + 0.04 * i, $"flower {i}") { Position = (left, up + 35 + (i == 0 ? CutsceneBackdrops.LiftAbove(BoardSize) : 0)), Size = 0 };
            // Growth starts 0.01 after the flower was placed at size 0, so these two cues must
            // keep their order in time. Only the first flower has a sound, which gives one bloom
            // for the ring instead of eight.
            yield return new(at + 0.04 * i + 0.01, $"flower {i}")
            {
                Size = 1.4f,
                Rotation = 0,
                Duration = 0.2,
                Ease = Ease.BackOut,
                Sound = i == 0 ? "bloom" : null,
            };
        }
    }

    /// <summary>The hand taps the move marker to the right of the king, and the king moves there.</summary>
    private static IEnumerable<Cue> Touch(double at, int column)
    {
        // The target is one column to the right in the king's row: column 3 leads to 108 * 4 - 378
        // = 54 and a height of 303. The king must already stand on the given column, so calls have
        // to follow each other as 3, 4, 5.
        var (x, y) = GetFeetPosition(column + 1, 1);
        // The parameter at is the moment of the tap. The hand sets off 0.3 earlier and travels for
        // 0.25, so it rests for 0.05 before it presses. A call therefore needs a start of at least
        // 0.3.
        yield return new(at - 0.3, "hand") { MoveTo = (x + 4, y + 20), Duration = 0.25, Ease = Ease.QuadOut };
        yield return new(at, "hand") { Size = 0.8f, Rotation = 0, Duration = 0.08, Sound = "tap" };
        yield return new(at + 0.1, "hand") { Size = 0.9f, Rotation = 0, Duration = 0.08 };
        // The whole ring closes, not just the tapped flower. It is gone at 0.2 after the tap,
        // before the king sets off at 0.24.
        for (var i = 0; i < 8; i++) yield return new(at + 0.1, $"flower {i}") { Size = 0, Rotation = 0, Duration = 0.1 };
        // The walk clip begins 0.19 before the king changes its place. This cue is earlier than
        // the ones returned just before it, so the batch is not in order of time.
        yield return new(at + 0.05, "king") { Clip = "walk" };
        yield return new(at + 0.24, "king") { MoveTo = (x, y), Duration = 0.24, Ease = Ease.Linear };
        // From column 5 the king reaches the crown on column 6, so no new ring opens. The last tap
        // at 2.9 brings it there at 2.9 + 0.24 + 0.24 = 3.38, and the shot lifts the crown at 3.4.
        if (column == 5) yield break;
        // The new ring is fully open at 0.45 + 0.28 + 0.01 + 0.2 = 0.94 after the tap. Taps are
        // 0.85 apart and close the ring 0.1 later, at 0.95, so there is just 0.01 to spare. With
        // taps closer together, flowers would still be growing when they are told to shrink.
        foreach (var cue in ShowMoveMarkers(at + 0.45, column + 1)) yield return cue;
    }

    /// <summary>Shows the path of a move as dots, which disappear one by one during the move.</summary>
    private static IEnumerable<Cue> ShowPath(double at, (float X, float Y) from, (float X, float Y) to, float height = 0)
    {
        // Takes the dot numbers from the start time, so that the caller need not pass them: a path
        // at 0.3 starts with dot 0, one at 1.3 with dot 6. The cast turns the result into a whole
        // number by cutting off the fraction. Paths should start at 0.3 or later and a second
        // apart, since each one needs its six dots for a full second.
        var first = (int)(6 * (at - 0.3));
        for (var i = 0; i < 6; i++)
        {
            // Dividing by 7 leaves both ends free: the six dots lie at 1/7 to 6/7 of the way, so
            // none is on the start or target cell.
            var t = (i + 1) / 7f;
            // The term 4 * t * (1 - t) is 0 at both ends and 1 halfway, which makes height the top
            // of the arc. The knight passes 150, the same as the Height of its move cue, and dots
            // 2 and 3 rise by about 147. With a height of 0 the path is a straight line, as for
            // rook and bishop. The 20 lifts all dots slightly above the line of the feet.
            var place = (float.Lerp(from.X, to.X, t), float.Lerp(from.Y, to.Y, t) + 20 + 4 * height * t * (1 - t));
            yield return new(at + 0.04 * i, $"dot {first + i}") { Position = place, Size = 1, Opacity = 1, Duration = 0.1 };
            // The first dot fades 0.55 after the path began, about when the piece sets off: the
            // knight's path starts at 0.3 and its jump at 0.85. The last dot is gone after 0.55 +
            // 0.35 + 0.1 = 1. A move cue that is shifted needs its path shifted by the same
            // amount.
            yield return new(at + 0.55 + 0.07 * i, $"dot {first + i}") { Opacity = 0, Duration = 0.1 };
        }
    }

    /// <summary>Drops five crowns from the sky one by one, the largest in the middle.</summary>
    private static IEnumerable<Cue> Crowns()
    {
        (float X, float Y, float Size)[] places = [(0, 500, 2.6f), (-190, 500, 1.9f), (190, 500, 1.9f), (-340, 440, 1.5f), (340, 440, 1.5f)];
        // The order of the places is the order of falling: first the middle, then the inner pair,
        // then the outer pair, each time left before right. A crown starts every 0.35 but falls
        // for 0.6, so neighbours overlap. The last one lands at 0.21 + 1.4 + 0.6 = 2.21, well
        // within the shot of 3.5.
        foreach (var (i, (x, y, size)) in places.Index())
        {
            yield return new(0.2 + 0.35 * i, $"crown {i}") { Position = (x, 900), Size = size };
            // The crown waits at 900 for 0.01 before it falls, so it has its place and size first.
            // The sounds repeat after three: 1, 2, 3, 1, 2.
            yield return new(0.21 + 0.35 * i, $"crown {i}") { MoveTo = (x, y), Duration = 0.6, Ease = Ease.BounceOut, Sound = $"clink-{i % 3 + 1}" };
        }
    }

    /// <summary>
    /// One burst without a rate, for the moment when the captured knight laughs again. The
    /// directions lie around 90, opposite to those of the falling petals.
    /// </summary>
    private static Particles Hearts() => new("effects/heart")
    {
        Burst = 5,
        Area = new(2, 1),
        Speed = (0.6f, 1.3f),
        Direction = (60, 120),
        Life = (1, 1.8f),
        Size = (1, 1.8f),
    };

    /// <summary>
    /// Heights grow upwards in this film, so the negative acceleration pulls the stars back down
    /// after the burst.
    /// </summary>
    private static Particles Stars() => new("effects/star", "effects/confetti-gold")
    {
        Burst = 14,
        Speed = (1.5f, 3),
        Acceleration = new(0, -3),
        Life = (0.5f, 0.9f),
        Spin = (-200, 200),
    };

    /// <summary>
    /// The burst fills the sky at once and the rate keeps it filled. Both cues that use the petals
    /// come 2.5 before the end of their shot, so a duration of 3 outlasts the shot and the stream
    /// does not run dry in view. The directions around 270 point down, and the wide area spreads
    /// the petals across the stage.
    /// </summary>
    private static Particles Petals() => new("effects/petal", "effects/petal-coral", "effects/leaf", "effects/confetti-gold")
    {
        Burst = 16,
        Rate = 14,
        Duration = 3,
        Area = new(16, 3),
        Speed = (0.6f, 1.6f),
        Direction = (250, 290),
        Acceleration = new(0, -0.4f),
        Life = (3, 4),
        Size = (1.2f, 2),
        Spin = (-90, 90),
        Turn = (0, 360),
    };
}
