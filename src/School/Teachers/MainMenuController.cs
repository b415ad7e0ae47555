using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Profile selection of the school version, and the button that starts the game. With several profiles, none is selected at first: otherwise the
/// next child would play in the game of the previous one.
/// </summary>
public sealed class MainMenuController : Group
{
    private const float Ring = 60;

    /// <summary>Space between the board's edge and the profiles on both sides.</summary>
    private const float BoardPadding = 20;

    /// <summary>Height of a row, and of the visible part of the next one, if there are more rows than the board can show.</summary>
    private const float LowRow = 92;
    private const float PeekHeight = 35;

    /// <summary>Space on both sides of a name. Two names are at least a letter's width apart.</summary>
    private const float NameMargin = 6;

    /// <summary>Height of the note about missing services in a portrait window, with its margins.</summary>
    private const float NoteHeight = 120;

    private readonly PrimaryButton primaryButton;
    private readonly MatchButton match;
    private readonly Image name = new("paper", "Name");
    private readonly Label nickname = new(fontSize: 38) { SmallestSize = 22, UsesEllipsis = true };
    private readonly Label classes = new(fontSize: 22, name: "classes") { SmallestSize = 22, UsesEllipsis = true };
    private readonly Group decor = new("Decor");
    private readonly Group tray = new("Tray");
    private readonly Image board = new("interface/school#board") { Solid = true };
    private readonly FixedSizeImage stalk = TitleScenery.MakeStalk();
    private readonly Group friends = new("Friends") { Touchable = false };
    private readonly Row invitation = Drawn.Paper("Pebblecap.Profiles.Empty", 30).Named("invitation");
    private readonly Row question = Drawn.Paper("Pebblecap.WelcomeBackMenu.WelcomeBackMessage", 36).Named("question");
    private readonly Row servicesMissing = Drawn.Paper("MainMenu.ServicesMissing", 24, ServiceAddresses.FileName).Named("services missing");
    private readonly Image hand = new("markers/hand", "hand") { Touchable = false };
    private readonly Button previous;
    private readonly Button next;
    private IDisposable? subscription;

    /// <summary>Id of the selected profile; empty after a start, a game or the visit of an adult.</summary>
    private string selected = "";

    /// <summary>The displayed data of all profiles, to detect whether an update changes anything visible.</summary>
    private string displayed = "";

    [Inject] private readonly MainMenuSettings settings = null!;
    [Inject] private readonly ServiceAddresses addresses = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly IProfileSessionManager sessions = null!;
    [Inject(Optional = true)] private readonly IProfileLauncher? launcher = null;
    [Inject] private readonly NextPlayMode play = null!;
    [Inject] private readonly AdultGate gate = null!;
    [Inject] private readonly TeacherMode teacherMode = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    public MainMenuController() : base("Main menu")
    {
        primaryButton = new PrimaryButton(() => Launch(), 174, name: "launch") { HasBadge = true };
        match = new MatchButton(() => Launch(isMatch: true));
        previous = new Button(icon: "left", clicked: () => Turn(-1));
        next = new Button(icon: "right", clicked: () => Turn(1));
        var menu = new Button(icon: "menu", clicked: OpenMenu);
        var (behind, before) = TitleScenery.CreateCharacters();
        var touches = new TouchArea();
        touches.Clicked += touch => _ = Run(OpenChildren);
        this.Holding(
            decor.Fill(),
            friends.Fill().Holding(MakeSide(1, [behind[0], .. before[..2]]), MakeSide(-1, [behind[1], .. before[2..]])),
            invitation.With(touches).For(one => one.On(640, 306), one => one.AtMost(900).On(640, 318), one => one.AtMost(664).AboveLawn(0, 640)),
            servicesMissing.For(
                one => children.Count == 0 ? one.Wrap(560).On(640, 306) : one.Wrap(320).At(Anchor.TopLeft, 28, 176),
                one => children.Count == 0 ? one.Wrap(560).On(640, 318) : one.Wrap(220).At(Anchor.TopLeft, 28, TitleScenery.HangsLow(one) ? 300 : 176),
                one => children.Count == 0 ? one.Wrap(560).AboveLawn(0, 640) : one.Wrap(560).At(Anchor.Top, 0, 300)),
            stalk.For(one => one.At(Anchor.Bottom, 0, 64), portrait: one => one.At(Anchor.Bottom, 0, 307)),
            match.For(one => one.At(Anchor.TopRight, 30, 136), portrait: one => one.At(Anchor.TopRight, 12, 136)),
            Drawn.MakeName().For(one => one.Faded(1).Hang(382, 0, -13), one => one.Faded(TitleScenery.HangsLow(one) ? 1 : 0).Hang(460, 0, 150),
                one => one.Faded(1).Hang(460, 0, 150)),
            Drawn.WithLabel(new Button(icon: "class", clicked: () => _ = Run(OpenChildren), name: "children"), "Pebblecap.MainMenu.Children")
                .At(Anchor.TopLeft, 28, 27),
            new UpdateNotice().Sized(140, 120).At(Anchor.TopLeft, 170, 27),
            new SignedInUserView(OpenMenu).For(
                one => one.Sized(296, 78).At(Anchor.TopRight, 128, 27), portrait: one => one.Sized(270, 78).At(Anchor.TopRight, 128, 27)),
            menu.At(Anchor.TopRight, 28, 27),
            primaryButton.For(one => one.On(640, 258 + LawnOffset), portrait: one => Put(one, 0, 525, 350)),
            name.Holding(nickname, classes.High(28).At(Anchor.Bottom, 0, 6).FillWidth(12, 12)).For(
                one => one.Sized(NameWidth, 66).On(640, 412 + LawnOffset), portrait: one => Put(one.Sized(NameWidth, 66), 0, 425, 580)),
            previous.For(one => one.On(468, 411 + LawnOffset), portrait: one => Put(one, -180, 420, 576)),
            next.For(one => one.On(812, 411 + LawnOffset), portrait: one => Put(one, 180, 420, 576)),
            board.For(Fit).Holding(tray.Fill(BoardPadding, 20, BoardPadding, 24), question.At(Anchor.Top, 0, -100)),
            hand.For(one => one.Sized(130, 214).At(Anchor.TopLeft, 62, 166),
                one => one.Sized(78, 128).At(Anchor.TopLeft, 70, 156), one => one.Sized(78, 128).At(Anchor.TopLeft, 46, 156)));
        GameObject.Add(new KeyHandler(Key.Escape, () => _ = Run(AskToQuit)));
    }

    /// <summary>The profile that the primary button starts: the only one, or the selected one.</summary>
    private IProfile? Chosen => children.Count == 1 ? children.Single() : children.Get(selected);

    /// <summary>Whether the services can't be used because their settings file is missing or has a mistake. Then no profiles can be added.</summary>
    private bool IsMissingServices => addresses.Fault is not null;

    /// <summary>
    /// Distance by which the primary button, the name and the arrow buttons move down to stand on the lawn; 0 if the profiles cover it.
    /// </summary>
    private float LawnOffset => children.Count > 0 && children.Count <= MaxOnLawn ? 72 : 0;

    /// <summary>A long name takes all the space between the arrow buttons.</summary>
    private float NameWidth => Math.Max(nickname.Text.Length, classes.Text.Length) > 12 ? 250 : 180;

    /// <summary>Maximum number of profiles with which the board is low enough for the primary button to stand on the lawn.</summary>
    private int MaxOnLawn => Cells.Columns * (Canvas?.Shape is ScreenShape.Wide or ScreenShape.Standard ? 1 : 3);

    /// <summary>Columns, width of a column, and number of rows that the board shows at once.</summary>
    private (int Columns, float Width, int Rows) Cells => Canvas?.Shape switch
    {
        ScreenShape.Wide => (8, 141, 2),
        ScreenShape.Standard => (6, 144, 2),
        _ => (4, 156, IsMissingServices ? 4 : 5),
    };

    /// <summary>Whether there are more profiles than the board shows at once.</summary>
    private bool HasHiddenRows => children.Count > Cells.Columns * Cells.Rows;

    /// <summary>All profiles, sorted by name regardless of their classes.</summary>
    private IReadOnlyList<IProfile> All => [.. children.OrderBy(child => child.Nickname, StringComparer.CurrentCulture)];

    protected override void OnCreated()
    {
        base.OnCreated();
        analytics.LogClicks(GameObject);
        board.Tint = settings.BoardColour;
        if (settings.Decor is { } makeDecor) decor.Add(makeDecor());
        servicesMissing.GameObject.Active = IsMissingServices;
        servicesMissing.Elements.OfType<Label>().Single().Localized(ServicesFileCheck.MessageOf(addresses), ServiceAddresses.FileName);
        subscription = children.Subscribe(_ => Show());
        _ = Run(async () =>
        {
            while (true)
            {
                if (hand.IsActive) await hand.Hop(16, 0.5).Completed();
                await RealSeconds(1);
            }
        });
    }

    protected override void OnDestroyed() => subscription?.Dispose();

    /// <summary>
    /// Shows the selected profile. Updates without a visible change are ignored, so that they don't scroll the list back while a teacher
    /// looks through it.
    /// </summary>
    private void Show()
    {
        var child = Chosen;
        classes.Text = FindDistinctiveClasses(child);
        var now = string.Join('\n', All.Select(one => (one.Id, one.Nickname, one.Avatar))) + (child?.Id, classes.Text);
        if (now == displayed) return;
        displayed = now;
        primaryButton.GameObject.Active = name.GameObject.Active = child is not null;
        match.Locked = child is null;
        // Without profiles there is only one thing to do: the hand points at the button that adds some.
        hand.GameObject.Active = invitation.GameObject.Active = children.Count == 0 && !IsMissingServices;
        question.GameObject.Active = child is null;
        previous.GameObject.Active = next.GameObject.Active = child is not null && children.Count > 1;
        nickname.Text = child?.Nickname ?? "";
        nickname.Fill(12, 3, 12, classes.Text.Length > 0 ? 29 : 7);
        primaryButton.Portrait = Avatars.PictureOf(child?.Avatar);
        var offset = tray.GameObject.AllBelow<VirtualizedList>().FirstOrDefault()?.Offset ?? 0;
        tray.GameObject.ClearChildren();
        stalk.GameObject.Active = child is not null;
        // With one profile there is nothing to choose.
        board.GameObject.Active = children.Count > 1;
        friends.GameObject.Active = children.Count < 2;
        foreach (var one in (Element[])[primaryButton, name, previous, next, servicesMissing, .. friends.Elements]) one.Rearrange();
        if (friends.GameObject.Active) foreach (var one in friends.GameObject.AllBelow<CharacterElement>()) one.ShowAtOnce();
        if (children.Count < 2) return;
        board.Rearrange();
        var all = All.ToList();
        var cells = all.Select(one => Cell(one, one.Equals(child))).ToArray();
        var grid = new Grid(gap: 0).For(FitCells);
        var list = new VirtualizedList(cells, grid) { Offset = offset };
        tray.Add(list);
        // Scroll to the selected profile after the layout.
        _ = list.Run(async () =>
        {
            await EndOfFrame();
            if (child is not null && all.IndexOf(child) is >= 0 and var index) list.Show(cells[index]);
        });
    }

    /// <summary>
    /// Returns the classes of a pupil if another profile has the same name, else an empty text. Those that the other one is not in come first.
    /// </summary>
    private string FindDistinctiveClasses(IProfile? child)
    {
        var namesakes = children.Where(one => !one.Equals(child) && one.Nickname.Equals(child?.Nickname, StringComparison.CurrentCultureIgnoreCase));
        var shared = namesakes.SelectMany(one => one.Groups).Select(group => group.Id).ToHashSet();
        return child is not { IsOnline: true } || !namesakes.Any() ? ""
            : string.Join(", ", child.Groups.OrderBy(group => shared.Contains(group.Id)).Select(group => group.Name));
    }

    /// <summary>
    /// Groups the characters on one side of the primary button. Without profiles there is no button, and they stand closer together.
    /// </summary>
    /// <param name="inwards">1 for the left side, -1 for the right side.</param>
    private Group MakeSide(int inwards, IEnumerable<CharacterElement> characters)
    {
        return new Group("Side").Holding(characters)
            .For(one => MoveInwards(one, 90), standard: one => MoveInwards(one, 50), portrait: one => MoveInwards(one, 0));

        Group MoveInwards(Group side, float nearer)
        {
            var by = children.Count == 0 ? inwards * nearer : 0;
            return side.Fill(by, 0, -by, 0);
        }
    }

    /// <summary>
    /// Places an element in a portrait window: above the lawn if few profiles leave it free, else below the logo and the note about missing
    /// services.
    /// </summary>
    private Element Put(Element one, float x, float overLawn, float belowTop) =>
        LawnOffset > 0 ? one.At(Anchor.Bottom, x, overLawn) : one.At(Anchor.Top, x, belowTop + (IsMissingServices ? NoteHeight : 0));

    /// <summary>
    /// Fits the board to the number of profiles. If there are too many, it has room for a scroll bar, and the faces of the next row show that
    /// there are more.
    /// </summary>
    private Element Fit(Image board)
    {
        var (columns, width, most) = Cells;
        var rows = (children.Count - 1) / columns + 1;
        var size = Math.Min(children.Count, columns) * width + 2 * BoardPadding;
        return HasHiddenRows
            ? board.Sized(size + ScrollArea.BarRoom, 44 + most * LowRow + PeekHeight).At(Anchor.Bottom, 0, 6)
            : board.Sized(size, 147 + (Math.Max(rows, 1) - 1) * 100).At(Anchor.Bottom, 0, 22);
    }

    private Element FitCells(Grid grid)
    {
        (grid.Columns, grid.CellSize, grid.LineGap) = (Cells.Columns, new(Cells.Width, HasHiddenRows ? LowRow : 96), HasHiddenRows ? 0 : 4);
        return grid;
    }

    private Group Cell(IProfile child, bool isChosen) => new Group(child.Id + " cell").Holding(
        new AvatarButton(child.Avatar, () => Choose(child), Ring, "child " + child.Id) { IsChosen = isChosen }.At(Anchor.Top, 0, 4),
        new Label(child.Nickname, 22)
        {
            Colour = isChosen ? new SkiaSharp.SKColor(0xff, 0xf4, 0xcc) : InterfaceColours.Cream,
            SmallestSize = 22,
            UsesEllipsis = true,
            Touchable = false,
        }.High(28).At(Anchor.Bottom).FillWidth(NameMargin, NameMargin));

    private void Turn(int by)
    {
        var all = All;
        var place = all.ToList().FindIndex(child => child.Id == selected);
        Choose(all[(place + by + all.Count) % all.Count]);
    }

    /// <summary>Selects a profile. Does nothing while the game of another one is starting, because the next child may already tap its face.</summary>
    private void Choose(IProfile child)
    {
        if (primaryButton.IsFlying) return;
        children.Current = child;
        selected = child.Id;
        Show();
    }

    private void Launch(bool isMatch = false)
    {
        if (Chosen is not { } child || Locked) return;
        play.IsMatch = isMatch;
        if (settings.StartSound is { } sound) Game.Sounds.Play(sound, settings.StartVolume);
        _ = Run(() => Play(child));
    }

    /// <summary>
    /// Starts the game of a profile. The menu is locked meanwhile, and unlocked if that fails, so that the teacher can try again.
    /// </summary>
    private async Task Play(IProfile child)
    {
        Locked = true;
        try
        {
            await (launcher?.LaunchProfile(child) ?? sessions.Start(child));
        }
        finally
        {
            if (IsAlive) Locked = false;
        }
    }

    private void OpenMenu() => _ = screens.Show(new StatusMenu(Chosen));

    /// <summary>Opens the profile list for an adult. The teacher tools are unlocked as long as it is open.</summary>
    private async Task OpenChildren()
    {
        if (!await gate.Pass()) return;
        teacherMode.Active = true;
        // Hide the menu, because the sheet fills the window.
        _ = this.FadeTo(0);
        await screens.Show(new ProfileManagement());
        teacherMode.Active = false;
        selected = "";
        Show();
        _ = this.FadeTo(1);
    }

    private async Task AskToQuit()
    {
        if (await screens.Confirm(StatusMenu.QuitDialogMessage)) Game.Quit();
    }
}
