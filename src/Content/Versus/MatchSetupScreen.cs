using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>The screen for all choices before a match: arena, opponent, outfits and colours. Each choice takes effect at once.</summary>
internal sealed class MatchSetupScreen : Group
{
    private const float FigureSize = 1.33f;
    private const float WalkingDistance = 320;
    private const double WalkingTime = 0.4;
    private const float LadderWidth = 1113;
    private const float StepWidth = 134;
    private const float LowestStep = 30;
    private const float StepRise = 12;

    private const string Music = "music/title";

    /// <summary>Half as loud as on the title, so that the player can choose in peace.</summary>
    private const float MusicVolume = 0.25f;

    /// <summary>Minimum free width beside the ladder, on both sides together.</summary>
    private const float Margin = 50;

    private static readonly ArenaPosition WideSide = new(5, 0.94f), SquareSide = new(3.85f, 1.08f, 0.72f), UprightSide = new(2.15f, 0.5f);

    /// <summary>Positions of the bubble that introduces a rival. It points at the head.</summary>
    private static readonly ArenaPosition WideSign = new(5, -2.85f), SquareSign = new(3.85f, -1.62f, 0.92f), UprightSign = new(2.15f, -3.24f, 0.94f);

    private readonly MultiplayerSettings settings;
    private readonly Group table = new("Table");
    private readonly CharacterElement[] figures = [new("king", FigureSize), new("king", FigureSize)];
    private readonly Image[] outfits = [new(), new()];
    private readonly ChallengerViewer[] rivals = [new(), new()];
    private readonly List<(Image Ring, Func<bool> IsChosen)> rings = [];
    private readonly Image ladder = new Image("interface/match#frame-large", "Rivals").Sized(LadderWidth, 150);
    private readonly List<RivalButton> steps = [];
    private readonly Button swap;
    private bool isSwapping;

    /// <param name="settings">Receives the choices.</param>
    /// <param name="start">Called when the player starts the match.</param>
    /// <param name="leave">Called when the player wants to go home.</param>
    public MatchSetupScreen(MultiplayerSettings settings, Action start, Action leave) : base("Choice")
    {
        this.settings = settings;
        this.Holding(table, new Button(icon: "home", clicked: leave).At(Anchor.TopLeft, 28, 27));
        for (var i = 0; i < 2; i++) AddSide(isWhite: i == 0);
        swap = new Button(name: "swap", clicked: () => _ = Run(Swap));
        table.Holding(
            new Image("interface/match#frame-small", "Arenas").Sized(528, 130)
                .Holding(new Row(22, "Places").Holding(settings.Arenas.Select(MakeArena)).At(Anchor.Middle, 0, 3))
                .Stand(new(0, -3.39f), new(0, -3.8f, 0.82f), new(0, -5.68f), Anchor.Middle),
            new Button("gold-button", icon: "play", name: "start", clicked: () => _ = Run(() => Begin(start))) { IsPrimary = true }
                .Sized(152, 160).Stand(new(0, -0.72f), new(0, -0.72f, 0.9f), new(0, 2.65f), Anchor.Middle),
            swap.Stand(new(0, 1), new(0, 0.88f), new(0, 4.35f), Anchor.Middle),
            ladder.Stand(new(0, 2.91f), new(0, 3.16f), new(0, 6.62f), Anchor.Middle));
        FillLadder();
        // Ignore a series of taps that began on the title. They would choose the strongest rival for the first match.
        table.With(new TouchDelay(lastsUntilPause: true));
        GameObject.Add(new GameObject("Music", new AudioPlayer { IsMusic = true, Sounds = [Music], Volume = MusicVolume }));
    }

    /// <summary>Loads the music, so that it starts without delay.</summary>
    public static Task LoadMusic(Game game) => game.Sounds.Load([Music]);

    /// <summary>Returns the offset and the scale of the board while this screen is open, relative to those during play.</summary>
    public static ArenaPosition GetBoardPosition(ScreenShape shape) => shape switch
    {
        ScreenShape.Wide => new(0, -0.35f, 0.5f),
        ScreenShape.Standard => new(0, -0.4f, 0.43f),
        _ => new(0, 3.04f, 0.5f),
    };

    /// <summary>Shows the screen again with the current choices.</summary>
    public void Open()
    {
        GameObject.Active = Touchable = true;
        _ = this.FadeTo(1);
        foreach (var figure in figures) figure.Appear();
    }

    /// <summary>Fades out for a match.</summary>
    public async Task Leave()
    {
        Touchable = false;
        await this.FadeTo(0);
        // The screen may have been opened again during the fade.
        if (!Touchable) GameObject.Active = false;
    }

    protected override void OnCreated()
    {
        settings.SideChanged += Refresh;
        settings.ArenaChanged += _ => ShowChosen();
        Refresh(isWhite: true);
        Refresh(isWhite: false);
    }

    /// <summary>Makes the ladder as large as there is room for it, so that each step can be touched.</summary>
    protected override void LateUpdate() => ladder.GameObject.Scale = new Vector2(Math.Min(1, (table.Width - Margin) / LadderWidth));

    private void AddSide(bool isWhite)
    {
        var side = isWhite ? -1 : 1;
        var coat = outfits[isWhite ? 0 : 1];
        table.Holding(
            new Image("pad-waits", "Pad").Stand(At(WideSide) with { Size = 1.12f }, At(SquareSide), At(UprightSide), Anchor.Middle),
            figures[isWhite ? 0 : 1].Stand(At(WideSide), At(SquareSide), At(UprightSide)),
            rivals[isWhite ? 0 : 1].Stand(At(WideSign), At(SquareSign), At(UprightSign)),
            new Button("interface/match#coat", name: isWhite ? "coat left" : "coat right", clicked: () => settings.SetNextOutfit(isWhite))
                .Holding(coat.Sized(52, 52).At(Anchor.Middle, 0, 4))
                .Stand(new(side * 7.02f, 0.93f), new(side * 5.35f, 1.2f), new(side * 3.3f, 1.4f), Anchor.Middle));

        ArenaPosition At(ArenaPosition arenaPosition) => arenaPosition with { X = side * arenaPosition.X };
    }

    private Element MakeArena(BattleArena arena)
    {
        var ring = new Image("interface/match#chosen", "Ring").Fill(-7, -7, -7, -7);
        rings.Add((ring, () => settings.Arena == arena));
        return new Group(arena.Name + " place").Sized(104, 80).Holding(
            ring,
            new Button("interface/match#arena", name: arena.Name, clicked: () => settings.Arena = arena)
                .Holding(new Image(arena.Icon!).Fill()).Fill());
    }

    /// <summary>
    /// Adds the button for a second player on the same screen, and the rivals, each on a higher step than the one before.
    /// </summary>
    private void FillLadder()
    {
        var ring = new Image("interface/match#chosen", "Ring").Sized(182, 110).At(Anchor.TopLeft, 25, 23);
        rings.Add((ring, () => settings.Challenger is null));
        var friend = new Button("interface/match#friend", name: "friend", clicked: () => settings.Challenger = null).Sized(168, 96);
        var kings = new Group("Kings").Sized(0, 0).At(Anchor.Middle);
        friend.Add(kings);
        foreach (var (x, colours) in new[] { (-32f, (string?)null), (32f, "night") })
        {
            kings.Add(new GameObject("King", new Puppet("pieces/king") { Colours = colours }, new Animator(), new Blinking())
            {
                Scale = Puppet.ScaleOnScreen(0.36f),
                Position = new Vector2(x, -40),
            });
        }
        ladder.Holding(ring, friend.At(Anchor.TopLeft, 32, 30));
        for (var i = 0; i < settings.Challengers.Count; i++)
        {
            var rival = settings.Challengers[i];
            var button = new RivalButton(rival, LowestStep + StepRise * i, () => settings.Challenger = rival);
            steps.Add(button);
            ladder.Add(button.Sized(StepWidth, LowestStep + StepRise * i + 76).At(Anchor.BottomLeft, 230 + 142.4f * i, 25));
        }
    }

    private void Refresh(bool isWhite)
    {
        var side = settings.Side(isWhite);
        var figure = figures[isWhite ? 0 : 1];
        var skin = side.SkinFor(isWhite);
        var isNewCharacter = !side.Drawing.EndsWith("/" + figure.GameObject.Name, StringComparison.Ordinal);
        figure.SetAppearance(side.Drawing, skin.Colours, skin.Outfit);
        figure.Face(left: !isWhite);
        outfits[isWhite ? 0 : 1].Picture = Game.Content.Get<Picture>(side.Outfit.Body + (skin.Colours is { } colours ? "@" + colours : ""));
        rivals[isWhite ? 0 : 1].Challenger = side.Challenger;
        // The hand on the button points at the player's side.
        swap.Icon = "interface/match#" + (settings.IsHumanWhite ? "child-left" : "child-right");
        ShowChosen();
        if (!GameObject.IsActiveInTree || isSwapping) return;
        figure.Appear();
        if (isNewCharacter) _ = figure.Run(() => WalkIn(figure, isWhite ? -1 : 1));
    }

    /// <summary>Lets a newly chosen character walk in from its side of the window.</summary>
    private static async Task WalkIn(CharacterElement figure, int side)
    {
        _ = figure.Play("walk");
        await RealTween(WalkingTime, Ease.QuadOut, t => figure.Shift = new Vector2(side * WalkingDistance * (1 - t), 0));
    }

    private void ShowChosen()
    {
        foreach (var (ring, isChosen) in rings) ring.Opacity = isChosen() ? 1 : 0;
        foreach (var button in steps) button.IsChosen = settings.Challenger == button.Rival;
        // Two friends choose their seats themselves.
        swap.GameObject.Active = settings.Challenger is not null;
    }

    /// <summary>Starts the match. If the characters are changing sides, it lets them arrive first.</summary>
    private async Task Begin(Action start)
    {
        if (isSwapping) await Until(() => !isSwapping);
        start();
    }

    /// <summary>Lets the two characters hop past each other, and swaps their colours on the way.</summary>
    private async Task Swap()
    {
        if (isSwapping) return;
        isSwapping = true;
        var distance = figures[1].AnchoredPosition.X - figures[0].AnchoredPosition.X;
        try
        {
            await RealTween(0.2, Ease.QuadIn, Hop);
            settings.SwapColors();
            (figures[0].Shift, figures[1].Shift) = (figures[1].Shift, figures[0].Shift);
            await RealTween(0.2, Ease.QuadOut, t => Hop(1 - t));
        }
        finally
        {
            isSwapping = false;
            foreach (var figure in figures) figure.Shift = default;
        }

        // Each goes half the distance in an arc; the one from the left flies higher.
        void Hop(float share)
        {
            figures[0].Shift = new Vector2(distance / 2 * share, 90 * MathF.Sin(share * MathF.PI / 2));
            figures[1].Shift = new Vector2(-distance / 2 * share, 40 * MathF.Sin(share * MathF.PI / 2));
        }
    }
}
