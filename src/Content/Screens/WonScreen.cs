using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// Celebrates a new crown: it drops into its row, above the king on a hill, and the next board appears. Then the primary button opens; at
/// the end of a chapter, friends stand in place of the next board.
/// </summary>
public sealed class WonScreen : Sheet
{
    /// <summary>Number of crowns in a row. Only the row with the new crown is shown.</summary>
    private const int InRow = 5;

    private const float BetweenCrowns = 130;
    private const float TrayEnds = 40;
    private const float CrownHeight = 10;
    private const float NewCrownSize = 1.3f;

    private const double HillTime = 0.5;
    private const double CrownTime = 0.8;

    /// <summary>When a bouncing object first touches the ground, as a fraction of its animation.</summary>
    private const double FirstBounce = 1 / 2.75;

    private const double RaysTime = 0.4;
    private const double ButtonTime = 1.6;
    private const double ClosingTime = 0.3;
    private const double FriendDelay = 0.15;

    /// <summary>Length of the pause between two taps that makes the boards react to taps again, in seconds.</summary>
    private const double TapPause = 0.7;

    /// <summary>Seconds after which the boards react even without a pause, because the player may want to go to the cell there.</summary>
    private const double MaxIgnoredTime = 3;

    /// <summary>Size of the area that ignores taps, in canvas units. It is as large as the primary button with its petals.</summary>
    private const float IgnoredSize = 280;

    /// <summary>Speed at which the rays turn, in degrees per second.</summary>
    private const float RaysSpeed = 4;

    /// <summary>
    /// Seconds of celebration. The rays slow down in the last <see cref="RaysSlowTime"/> seconds; then all stand still until the player
    /// goes on.
    /// </summary>
    private const float CelebrationTime = 12;
    private const float RaysSlowTime = 4;

    /// <summary>Size of the next board, including the objects on it.</summary>
    private static readonly SKSize BoardSize = new(264, 240);

    private readonly Group stage = new Group("Feast").Fill();
    private readonly FixedSizeImage rays = new("screens/won#won-rays");
    private readonly Image tray = new("panel", "Crowns");
    private readonly CharacterElement king = new("king", 1.08f);
    private readonly Group hill = new("Hill");
    private readonly Group next = new("Next board");
    private CharacterElement[] friends = [];
    private readonly PrimaryButton goOn;
    private readonly Func<int, Element> findCrownSlot;
    private Action? openMap;
    private bool isEnd;
    private Element? crown;
    private int number;
    private float elapsed;

    [Inject] private readonly AudioSystem audio = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly Surroundings around = null!;

    /// <param name="findCrownSlot">
    /// Returns the place of a crown in the HUD by its number. The new crown shrinks into it when the screen closes.
    /// </param>
    public WonScreen(Func<int, Element> findCrownSlot) : base("Won screen")
    {
        this.findCrownSlot = findCrownSlot;
        goOn = new PrimaryButton(GoOn, name: "go on from here") { Locked = true };
        var door = new TouchArea();
        door.Clicked += _ => OnNextBoardTapped();
        next.Add(new Group("Door").Sized(BoardSize.Width, BoardSize.Height).At(Anchor.Middle, 0, BoardSize.Height / 2).With(door));
        stage.Holding(
            hill.For(hill => hill.At(Anchor.Bottom, -640, 720),
                portrait: hill => hill.At(Anchor.Bottom, -640, 946)),
            new FixedSizeImage("screens/won#won-stalk").For(stalk => stalk.At(Anchor.Bottom, 0, 36),
                portrait: stalk => stalk.At(Anchor.Bottom, 0, 339)),
            new FixedSizeImage("screens/won#won-way").For(way => way.At(Anchor.Bottom).Faded(1), portrait: way => way.Faded(0)),
            new FixedSizeImage("screens/won#won-way-upright").For(way => way.Faded(0), portrait: way => way.At(Anchor.Bottom).Faded(1)),
            next.For(board => board.At(Anchor.Bottom, 282, 64), portrait: board => board.At(Anchor.Bottom, 173, 173)),
            king.For(one => one.At(Anchor.Bottom, -250, 80), portrait: one => one.At(Anchor.Bottom, -180, 196)));
        Page.Holding(
            rays.For(all => all.At(Anchor.Top, 0, 150), all => all.At(Anchor.Top, -30, 150), all => all.At(Anchor.Top, 0, 262)),
            stage,
            tray.For(all => all.Scaled(1).At(Anchor.Top, 0, 64), all => all.Scaled(0.92f).At(Anchor.Top, -30, 64), all => all.Scaled(0.94f)
                .At(Anchor.Top, 0, 192)),
            goOn.For(primaryButton => primaryButton.Sized(176, 176).At(Anchor.Bottom, 0, 170),
                portrait: primaryButton => primaryButton.Sized(216, 216).At(Anchor.Bottom, 0, 486)));
    }

    /// <summary>Adds a button that closes this screen and opens the map.</summary>
    public void AddMapButton(Action map)
    {
        openMap = map;
        // The close button of the map appears in the same place, and ignores the second tap of a double tap.
        Page.Add(new Button(icon: "map", name: "map from crown", clicked: CloseToMap).At(Anchor.TopRight, 28, 27));
    }

    public void OpenMap() => openMap?.Invoke();

    /// <summary>Celebrates the newest of these crowns, or the end of the chapter, and waits until the player goes on.</summary>
    public async Task Celebrate(int crowns, bool isEnd)
    {
        (number, this.isEnd) = (crowns, isEnd);
        await screens.Show(this);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var landscape = Landscapes.All.First(landscape => landscape.Name == around.Landscape);
        hill.Add(new FixedSizeImage("screens/won#" + landscape.Hill).At(Anchor.Middle));
        if (landscape.NextBoard.Count > 0) FillBoard(landscape);
        else next.Add(new FixedSizeImage("screens/won#won-next").At(Anchor.Middle));
        friends =
        [
            new CharacterElement(landscape.LastFreedPiece, 0.92f).StandAt((-420, 58), (-380, 50), (-268, 74)),
            new CharacterElement("people/rabbit", 1.04f, habit: "ears").StandAt((250, 80), (250, 80), (180, 196)),
            new CharacterElement("pawn", 0.92f, "night").StandAt((410, 54), (384, 54), (276, 78)),
        ];
        stage.Holding(friends);
        // Dress the characters as in play. The last one is an opponent.
        foreach (var characterElement in (CharacterElement[])[king, .. friends])
            characterElement.GameObject.Add(new BoardPieceOutfitter { UseEnemySkin = characterElement == friends[^1] });
    }

    protected override void Update()
    {
        if (!IsOpen || elapsed >= CelebrationTime) return;
        elapsed += GameObject.DeltaTime;
        rays.GameObject.Rotation -= RaysSpeed * GameObject.DeltaTime * Math.Clamp((CelebrationTime - elapsed) / RaysSlowTime, 0, 1);
        if (elapsed < CelebrationTime) return;
        foreach (var characterElement in (CharacterElement[])[king, .. friends]) characterElement.Cheer(false);
    }

    /// <summary>Escape works like the primary button.</summary>
    protected override void Escape() => goOn.Activate();

    protected override void OnTapOutside()
    {
    }

    protected override async Task AnimateIn()
    {
        foreach (var characterElement in friends) characterElement.GameObject.Active = isEnd;
        next.GameObject.Active = !isEnd;
        goOn.Locked = true;
        elapsed = 0;
        crown = FillTray();
        (Page.Opacity, rays.Opacity, crown.Opacity, next.Opacity) = (0, 0, 0, 0);
        // A crown was won in a battle, which has played its melody already. The end of a chapter has no battle before it.
        if (isEnd) Play("won");
        _ = Page.FadeTo(1);
        await Tween(HillTime, Ease.BackOut, t => stage.Shift = new Vector2(0, (t - 1) * stage.Height));
        king.Appear();
        king.Cheer();
        if (isEnd) _ = Run(ShowFriends);
        else
        {
            _ = next.Run(() => DropIn(next));
            _ = Run(async () =>
            {
                await Seconds(FirstBounce * CrownTime);
                Play("crown");
            });
        }
        await Tween(CrownTime, Ease.BounceOut, t => (crown.Opacity, crown.Shift) = (Math.Min(3 * t, 1), new Vector2(0, 260 * (1 - t))));
        _ = rays.FadeTo(1, RaysTime);
        Page.Add(Effects.Petals(top: Page.Height / 2, width: 14, seconds: 4));
        await Seconds(ButtonTime - HillTime - CrownTime);
        goOn.Locked = false;
    }

    /// <summary>Shrinks the new crown into its place in the HUD while the page fades out.</summary>
    protected override async Task AnimateOut()
    {
        goOn.Locked = true;
        if (number > 0 && crown is { } flying) _ = flying.ShrinkInto(findCrownSlot(number), ClosingTime);
        await Page.FadeTo(0, ClosingTime);
        Page.GameObject.Child("Petals")?.Destroy();
    }

    private void GoOn()
    {
        Close();
        _ = Run(IgnoreFurtherTaps);
    }

    /// <summary>Ignores taps around the last one until the player pauses. Many children tap the button repeatedly, which would move the piece.</summary>
    private async Task IgnoreFurtherTaps()
    {
        var (place, lastTap) = (FromScreen(Game.Input.LastPress ?? goOn.ScreenPosition), Game.Clock.RealTime);
        var taps = new TouchArea();
        taps.Pressed += _ => lastTap = Game.Clock.RealTime;
        var shield = new Group("Further taps").Sized(IgnoredSize, IgnoredSize).At(Anchor.Middle, place.X, place.Y).With(taps);
        Add(shield);
        await Until(() => Game.Clock.RealTime - lastTap >= TapPause, MaxIgnoredTime);
        shield.GameObject.Destroy();
    }

    /// <summary>Opens the map before this screen fades out, because the HUD would appear between the two.</summary>
    private void CloseToMap()
    {
        Close();
        OpenMap();
    }

    /// <summary>
    /// Handles a tap on the next board, which works like the primary button. Before that has opened, the board only hops.
    /// </summary>
    private void OnNextBoardTapped()
    {
        if (goOn.Locked) _ = next.Hop();
        else goOn.Activate();
    }

    /// <summary>Plays a melody and lowers the music meanwhile.</summary>
    private void Play(string melody) =>
        audio.PlayAtCamera(new AudioEvent("effects/" + melody) { AttenuateContext = true, AttenuateContextFactor = 0.3f });

    private async Task ShowFriends()
    {
        foreach (var characterElement in friends)
        {
            await Seconds(FriendDelay);
            characterElement.Appear();
            characterElement.Cheer();
        }
    }

    /// <summary>Builds the next board: three cells by two with the tiles, shore and objects of the landscape.</summary>
    private void FillBoard(Landscape landscape)
    {
        for (var i = 0; i < 6; i++)
        {
            var name = $"{landscape.Name}/tiles#{landscape.Grounds[0]}-{(i % 2 == 0 ? "light" : "dark")}-{i % 4 + 1}";
            next.Add(new FixedSizeImage(name).At(Anchor.Middle, i % 3 * 80 - 120, 162 - i / 3 * 72));
        }
        for (var corner = 0; corner <= 3; corner++)
        {
            var shape = corner == 0 ? "0100" : corner == 3 ? "1000" : "1100";
            next.Add(new FixedSizeImage($"{landscape.Name}/tiles#shore-{shape}").At(Anchor.Middle, corner * 80 - 160, 54));
        }
        foreach (var (picture, x, y, size) in landscape.NextBoard)
            next.Add(new FixedSizeImage($"{landscape.Name}/things/{picture}").At(Anchor.Middle, x, y).Scaled(size));
    }

    /// <summary>Drops the next board onto the hill.</summary>
    private static async Task DropIn(Element board) =>
        await Tween(0.5, Ease.BounceOut, t => (board.Opacity, board.Shift) = (Math.Min(3 * t, 1), new Vector2(0, 120 * (1 - t))));

    /// <summary>
    /// Shows the crowns that the player had, the new one and the empty places, and returns the new one. At the end of a chapter there are
    /// no empty places.
    /// </summary>
    private Element FillTray()
    {
        tray.GameObject.ClearChildren();
        tray.GameObject.Active = number > 0;
        var last = (Math.Max(number, 1) - 1) % InRow;
        var places = isEnd ? last + 1 : InRow;
        tray.Sized(TrayEnds + BetweenCrowns * places, 148);
        for (var i = places - 1; i >= 0; i--)
        {
            if (i == last) continue;
            var place = new Image(i < last ? "place-crown" : "place-no-crown").Sized(100, i < last ? 70 : 56);
            tray.Add(place.At(Anchor.Middle, PlaceOf(i), CrownHeight));
        }
        // The rays start at the new crown.
        rays.Shift = new Vector2(PlaceOf(last), 0);
        var newest = new Image("place-new-crown", "New crown").Sized(100 * NewCrownSize, 70 * NewCrownSize);
        tray.Add(newest.At(Anchor.Middle, PlaceOf(last), CrownHeight + 4));
        return newest;

        float PlaceOf(int index) => (index - (places - 1) / 2f) * BetweenCrowns;
    }
}
