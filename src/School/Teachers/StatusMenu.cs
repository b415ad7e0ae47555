using System.Numerics;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Menu of the school version, in the game and in the main menu: change the profile, class code, web pages, log out, quit. Some entries
/// appear only while the teacher tools are unlocked.
/// </summary>
public sealed class StatusMenu : Menu
{
    public const string QuitDialogMessage = "Pebblecap.StatusMenu.QuitDialogMessage";

    private const float ButtonSize = 84;
    private const float BetweenRows = 152;
    private const float HeaderRoom = 184;
    private const float Side = 36;

    /// <summary>
    /// Maximum length of name and classes, in characters, to show them side by side. Half of that if an adult's name stands beside them.
    /// </summary>
    private const int ShortNames = 12;

    /// <summary>Number of classes that fit beside a name.</summary>
    private const int MaxBeside = 2;

    private readonly Group board = new("Board");
    private readonly TextCoordinatedScaler words = new();
    private readonly IProfile? chosen;
    private Grid grid = new();

    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly UserTypeManager userTypes = null!;
    [Inject] private readonly TeacherMode teacherMode = null!;
    [Inject] private readonly AdultGate gate = null!;
    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly LoginDialogs dialogs = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly IProfileSessionManager sessions = null!;
    [Inject] private readonly AppVersionManager versions = null!;
    [Inject] private readonly ClassCodes codes = null!;
    [Inject] private readonly WebPages pages = null!;
    [Inject] private readonly PupilEditor editor = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    /// <param name="chosen">The profile that the menu refers to while none is playing.</param>
    public StatusMenu(IProfile? chosen = null) : base("Status menu")
    {
        this.chosen = chosen;
        Page.Holding(board.With(words).For(_ => Arrange(columns: 5, width: 880), portrait: _ => Arrange(columns: 3, width: 664)),
            new OfflineNotice().At(Anchor.Bottom, 0, 12));
    }

    private IProfile? Child => sessions.Current?.Profile ?? chosen;

    /// <summary>The classes of the profile, or those of all profiles while none is selected.</summary>
    private GroupInfo[] Classes
    {
        get
        {
            IEnumerable<IProfile> pupils = Child is { } one ? [one] : children;
            return [.. pupils.Where(pupil => pupil.IsOnline).SelectMany(pupil => pupil.Groups).DistinctBy(group => group.Id)];
        }
    }

    /// <summary>Whether all entries fit into one row of a narrow board.</summary>
    private bool IsSmall => grid.Elements.Count() <= 4;

    private bool IsPupil => !mode.IsOffline && userTypes.UserType == UserType.Student;

    /// <summary>Returns the icon for adults of this type.</summary>
    public static string IconOf(UserType type) => type == UserType.Parent ? "parents" : "teacher";

    protected override void OnCreated()
    {
        base.OnCreated();
        teacherMode.TeacherModeChanged += OnTeacherModeChanged;
        Build();
    }

    /// <summary>Locks the teacher tools again, because the next user may be a child.</summary>
    protected override void OnDestroyed()
    {
        teacherMode.TeacherModeChanged -= OnTeacherModeChanged;
        teacherMode.Active = false;
        base.OnDestroyed();
    }

    private void OnTeacherModeChanged(bool isActive) => Build();

    private void Build()
    {
        board.GameObject.ClearChildren();
        words.Clear();
        grid = new Grid(gap: 0) { CentresRest = true };
        foreach (var (icon, text, isLocked, clicked) in Entries()) grid.Add(Entry(icon, text, isLocked, clicked));
        board.Holding(
            new Image("interface/school#board") { Solid = true }.Fill(),
            new Image("paper").High(106).At(Anchor.Top, 0, Side).FillWidth(Side, Side).Holding(Header()),
            grid.At(Anchor.Top, 0, 150),
            CreateCloseButton().At(Anchor.TopRight, -28, -22));
        board.Rearrange();
        analytics.LogClicks(GameObject);
    }

    /// <summary>Sets the number of columns and fits the board to the number of entries.</summary>
    private Group Arrange(int columns, float width)
    {
        var count = grid.Elements.Count();
        if (IsSmall) (columns, width) = (count, Math.Min(width, 744));
        grid.Columns = columns;
        grid.CellSize = new Vector2((width - 2 * Side) / columns, BetweenRows);
        return board.Sized(width, HeaderRoom + (count + columns - 1) / columns * BetweenRows).At(Anchor.Middle, 0, -8);
    }

    /// <summary>Shows the signed-in adult, the sync status, the language button, and the profile with its classes.</summary>
    private IEnumerable<Element> Header()
    {
        var right = new Row(12, "User") { LanguageButton.Create().Sized(64, 67) };
        var user = mode.IsOffline || IsPupil || login.CurrentUser is not { } known
            ? null
            : new Label(known.UserName, 26) { SmallestSize = 22, UsesEllipsis = true };
        if (user is not null)
        {
            right.Holding(new Image($"interface/icons#{IconOf(userTypes.UserType)}-ink").Sized(40, 40),
                user.For(one => one.Sized(Math.Min(one.PreferredWidth, IsSmall ? 130 : 190), 40),
                    portrait: one => one.Sized(Math.Min(one.PreferredWidth, 110), 40)));
        }
        if (!mode.IsOffline) right.Add(new SyncStatusIcon());
        yield return right.At(Anchor.Right, 24, 0);
        if (Child is not { } child) yield break;
        yield return new AvatarButton(child.Avatar, () => _ = Run(() => ChangeAvatar(child)), 84, "who plays") { Touchable = IsPupil }.At(Anchor.Left, 24, 0);
        yield return Names(child, user).At(Anchor.Left, 124, 0);
    }

    /// <summary>Shows the name and the classes side by side if they are short, else one above the other.</summary>
    /// <param name="child">The profile.</param>
    /// <param name="user">Label of the signed-in adult. If it is short, the names get the spare width.</param>
    private Element Names(IProfile child, Label? user)
    {
        var (width, portraitWidth) = user is null ? (IsSmall ? 392 : 528, 312) : (IsSmall ? 190 : 266, 142);
        var classes = ClassTags.Make(child, MaxBeside, width, width, portraitWidth);
        if (child.Groups.Count <= MaxBeside
            && child.Nickname.Length + child.Groups.Sum(group => group.Name.Length) <= (user is null ? ShortNames : ShortNames / 2))
            return new Row(user is null ? 20 : 10, "Names") { new Label(child.Nickname, user is null ? 38 : 32), classes };
        return new Group("Names").Holding(
            new Label(child.Nickname, 32) { SmallestSize = 22, UsesEllipsis = true, Align = TextAlign.Left }.Fill(0, 8, 0, 44),
            classes.At(Anchor.BottomLeft, 0, 10))
            .For(one => one.Sized(width + Spare(IsSmall ? 130 : 190), 92), portrait: one => one.Sized(portraitWidth + Spare(110), 92));

        float Spare(float maxWidth) => user is null ? 0 : Math.Max(0, maxWidth - user.PreferredWidth);
    }

    private IEnumerable<(string Icon, string Text, bool IsLocked, Func<Task> Clicked)> Entries()
    {
        var isUnlocked = teacherMode.Active;
        if (isUnlocked && !mode.IsOffline && Classes.Length > 0) yield return ("class", "Pebblecap.StatusMenu.ClassCode", false, () => codes.Show(Classes));
        // Pupils need this entry in August, while they are still in last year's class.
        if (!mode.IsOffline && Child is { IsOnline: true } child && (isUnlocked || IsPupil))
            yield return ("plus", "Pebblecap.StatusMenu.JoinClass", false, () => JoinNewClass(child));
        if (sessions.Current is not null) yield return ("swap", "Pebblecap.StatusMenu.OtherChild", false, ChangeProfile);
        if (isUnlocked) yield return ("settings", "Pebblecap.StatusMenu.Settings", false, () => Screens.Show(new SettingMenu()));
        yield return (isUnlocked ? "unlock" : "lock", "Pebblecap.StatusMenu.TeacherTools", false, ToggleTeacherMode);
        if (isUnlocked && !IsPupil && !mode.IsOffline)
        {
            yield return ("computer", "Pebblecap.StatusMenu.Classes", false,
                () => OpenPage("Pebblecap.StatusMenu.ClassManagementDialogMessage", "Open Class Management", pages.Classes));
            yield return ("profile", "Pebblecap.StatusMenu.Account", false,
                () => OpenPage("Pebblecap.StatusMenu.AccountManagementDialogMessage", "Open Account Management", pages.Account));
        }
        // The guide needs no login, so teachers can also read it on a pupil's computer and in a school without services.
        if (isUnlocked && pages.TeacherGuide.Length > 0)
        {
            yield return ("guide", "Pebblecap.StatusMenu.Guide", false,
                () => OpenPage("Pebblecap.StatusMenu.TeacherGuideDialogMessage", "Open Teacher Guide", pages.TeacherGuide));
        }
        // Without services no user could sign in again, and the pupils would be gone until there are some.
        if (login.LoggedIn && !mode.IsOffline) yield return ("leave", "Pebblecap.Login.LogOut", !isUnlocked, LogOut);
        yield return ("quit", "Pebblecap.StatusMenu.Quit", false, Quit);
    }

    private Group Entry(string icon, string text, bool isLocked, Func<Task> clicked)
    {
        var label = new Label(fontSize: 22) { Colour = InterfaceColours.Cream, SmallestSize = 22, Touchable = false }.Localized(text);
        words.Add(label);
        var entry = new Group(text + " entry").Holding(
            new Button(icon: icon, clicked: () => _ = Run(clicked), name: text).Sized(ButtonSize, ButtonSize * 1.05f).At(Anchor.Top, 0, 10),
            label.At(Anchor.Top, 0, 99).FillWidth(5, 5));
        if (isLocked) entry.Add(new Image("sign-locked") { Touchable = false }.At(Anchor.Top, 36, 0));
        return entry;
    }

    /// <summary>Lets a signed-in pupil choose another avatar. Teachers do that for their classes in the profile list.</summary>
    private async Task ChangeAvatar(IProfile child)
    {
        if (await Screens.Ask(new ProfileEditorView(child.Nickname, child.Avatar) { IsNameLocked = true }) is not { } edit) return;
        child.Avatar = edit.Avatar;
        editor.Send(child);
        Build();
    }

    private async Task JoinNewClass(IProfile child)
    {
        if (!await Screens.Confirm("Pebblecap.StatusMenu.JoinClassDialogMessage", child.Nickname)) return;
        await Screens.Show(new JoinNewClass(child));
        Build();
    }

    /// <summary>Ends the play session. A second tap finds none and does nothing.</summary>
    private Task ChangeProfile() => sessions.Current?.Quit() ?? Task.CompletedTask;

    private async Task ToggleTeacherMode()
    {
        if (!await gate.Pass()) return;
        analytics.LogEvent("Toggle Teacher Mode", new Dictionary<string, object> { ["enable"] = !teacherMode.Active });
        teacherMode.Active = !teacherMode.Active;
    }

    /// <summary>
    /// Asks an adult whether to log out. Unlocks the teacher tools meanwhile, so that <see cref="TeacherModeTimeout"/> also locks a question
    /// that was left open.
    /// </summary>
    private async Task LogOut()
    {
        if (!await gate.Pass()) return;
        teacherMode.Active = true;
        await dialogs.LogOut(new Question("Pebblecap.StatusMenu.LogoutDialogMessage", login.CurrentUser?.UserName ?? "")
        {
            Title = "Pebblecap.Login.LogOut",
            Yes = "Pebblecap.Yes",
            No = "Pebblecap.No",
            MoreParagraphs = [.. DescribeLogout().Select(key => (key, ""))],
            HasCloseButton = true,
            Characters = ["queen", "pawn"],
        }, token => login.Logout(token), () => login.Logout(forceLogout: true));
    }

    /// <summary>
    /// Returns the text keys of consequences that a user may not expect. The next login of a teacher shows an empty list, which looks like a loss.
    /// </summary>
    private IEnumerable<string> DescribeLogout()
    {
        if (!IsPupil && children.Any(child => child.IsOnline)) yield return "Login.LogoutWithClass";
        // Where only teachers log in, an outdated version blocks no login.
        if (versions.IsOutdated && !mode.IsTeacherOnly) yield return "Login.LogoutOutdated";
    }

    private async Task Quit()
    {
        if (!await Screens.Confirm(QuitDialogMessage)) return;
        analytics.LogEvent("Quit Application");
        Game.Quit();
    }

    private async Task OpenPage(string message, string eventName, string address)
    {
        if (!await Screens.Confirm(message)) return;
        analytics.LogEvent(eventName);
        await pages.Open(address);
    }
}
