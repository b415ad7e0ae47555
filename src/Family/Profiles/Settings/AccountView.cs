using System.Numerics;
using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Settings page of the account. Shows whether all progress is safe, and links to pages outside the game.</summary>
public sealed class AccountView : Group
{
    private const float SidePadding = 42;

    /// <summary>Width between the paddings in a portrait window.</summary>
    private const float PortraitWidth = 536;

    /// <summary>Width of the page's border that lies under its frame.</summary>
    private const float FrameOverlap = 8;

    /// <summary>Largest number of lines that are centred on the page if it shows nothing else.</summary>
    private const int MaxCentredLines = 3;

    [Inject] private readonly AccountNavigator navigator = null!;
    [Inject] private readonly NavigationLock navigation = null!;
    [Inject] private readonly ParentGate gate = null!;
    [Inject] private readonly PublisherPages pages = null!;
    [Inject] private readonly FamilyLoginAccessController login = null!;
    [Inject] private readonly LoginMenu menu = null!;
    [Inject] private readonly ChildrenOnlyHere onlyHere = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly AccountOverview overview = null!;
    [Inject] private readonly BackendSettings backend = null!;
    [Inject] private readonly AccountEmail email = null!;
    [Inject] private readonly AppInfo app = null!;
    [Inject] private readonly IReadOnlyList<SettingsLine> extraLines = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    /// <summary>Whether the page was built for a logged-in parent. If the login has ended since, it must be built again.</summary>
    private bool hasAccount;

    public AccountView() : base("Account page")
    {
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Show();
    }

    /// <summary>
    /// Updates the page if the server has ended the login, also while a question was open. After a logout, the settings close, so there is nothing to show.
    /// </summary>
    protected override void LateUpdate()
    {
        base.LateUpdate();
        if (hasAccount != login.HasNamedAccount && !navigation.IsNavigating) Show();
    }

    /// <summary>Builds the page for the signed-in account. The page itself stays, because it runs the dialogs that it has opened.</summary>
    private void Show()
    {
        GameObject.ClearChildren();
        hasAccount = login.HasNamedAccount;
        var version = new Label(fontSize: 22) { UsesTextFont = true, Align = TextAlign.Right };
        version.Localized("version", app.Version ?? "");
        // Without accounts, the page must not promise one: it shows no status and no login, and the lines move up.
        var (beside, below) = backend.HasAccounts ? (162, 240) : (41, 104);
        var name = hasAccount
            ? new Label(login.AccountName, 32)
            : new Label(fontSize: 32).Localized(overview.HasLoginEnded ? "Account.LoginEnded.Title" : "Account.None.Title");
        var lines = MakeLines().ToArray();
        if (!backend.HasAccounts && lines.Length <= MaxCentredLines)
        {
            // Centre a few lines, because they would look lost in a corner of the page.
            Add(new Column(26, "Page") { name.Wide(600) }.Holding(lines.Select(row => row.Sized(390, 70))).Holding(version).At(Anchor.Middle));
            return;
        }
        var answers = new Row(22, "Ways in") { Align = Anchor.Left }.Holding(MakeAnswers());
        // The width of the buttons depends on the language.
        answers.SizeChanged += answers.Rearrange;
        var grid = new Grid(2, 16, "Lines") { LineGap = 10, Align = Anchor.TopLeft }.Holding(lines).For(
            one => Columns(one, 2, 386), one => Columns(one, 2, 320), one => Columns(one, 1, PortraitWidth));
        this.Holding(
            name.For(one => Line(one, 34, 46), standard: one => Line(one, 34, 46).FillWidth(SidePadding, SidePadding + 150),
                portrait: one => Line(one, 34, 46)),
            new Label(fontSize: 23) { UsesTextFont = true }.Faded(backend.HasAccounts ? 1 : 0).With(new BackupStatusText())
                .For(one => Line(one, 76, 56), portrait: one => Line(one, 84, 70)),
            answers.For(one => one.Scaled(1).At(Anchor.TopLeft, SidePadding, 140),
                portrait: one => one.Scaled(Math.Min(1, PortraitWidth / Math.Max(one.Width, 1))).At(Anchor.TopLeft, SidePadding, 170)),
            version.Sized(240, 32).For(
                one => one.At(Anchor.TopRight, SidePadding, beside),
                // The two buttons have long texts, which leave no room beside them.
                standard: one => one.At(Anchor.TopRight, SidePadding, 41),
                portrait: one => one.At(Anchor.BottomRight, SidePadding, 30)),
            // A scroll bar appears if a line doesn't fit.
            new ScrollArea(grid) { IsOnPaper = true }
                .For(one => one.Fill(SidePadding, below, FrameOverlap, FrameOverlap),
                    portrait: one => one.Fill(SidePadding, below + (backend.HasAccounts ? 52 : 0), FrameOverlap, FrameOverlap + 56)));
        _ = Run(async () =>
        {
            if (await email.Refresh()) name.Text = login.AccountName;
        });
    }

    private static Label Line(Label label, float top, float height)
    {
        (label.Align, label.SmallestSize) = (TextAlign.Left, 22);
        return label.High(height).At(Anchor.TopLeft, SidePadding, top).FillWidth(SidePadding, SidePadding);
    }

    private static Grid Columns(Grid lines, int columns, float width)
    {
        (lines.Columns, lines.CellSize) = (columns, new Vector2(width, 70));
        return lines;
    }

    private IEnumerable<Button> MakeAnswers()
    {
        if (navigator.MayLogOut)
        {
            yield return new Button("answer-word", "leave", "", () => _ = navigator.LogOut(), "log out").Localized("logout").High(78);
        }
        else if (!hasAccount && backend.HasAccounts)
        {
            // Highlight "log in" if there are profiles of an account whose login has ended, else "new account".
            var (known, other) = overview.HasLoginEnded ? ("answer-gold", "answer-word") : ("answer-word", "answer-gold");
            yield return new Button(known, text: "", clicked: () => _ = Run(() => LogIn(AuthenticationChoice.Login)), name: "login")
                .Localized("login").High(78);
            yield return new Button(other, text: "", clicked: () => _ = Run(() => LogIn(AuthenticationChoice.Signup)), name: "Account.Create")
                .Localized("Account.Create").High(78);
        }
    }

    private IEnumerable<SettingsRow> MakeLines()
    {
        var addresses = pages.Addresses;
        List<SettingsLine> lines =
        [
            .. extraLines.Where(line => !line.IsAboutChild && line.IsOffered()), Page("guide", "help", addresses.Help, 10),
            Page("lock", "privacy", addresses.Privacy, 20),
            Page("info", "terms", addresses.Terms, 30),
        ];
        // The parent may have forgotten a child in the question after the login.
        if (onlyHere.All.Count > 0) lines.Add(new SettingsLine("plus", "Account.AddChildren", _ => AddChildren()) { Order = 0 });
        if (navigator.MayDeleteAccount) lines.Add(new SettingsLine("trash", "Account.Delete", _ => navigator.DeleteAccount()) { Order = 90 });
        return lines.Where(line => line.Order >= 0).OrderBy(line => line.Order)
            .Select(line => new SettingsRow(line.Icon, line.Text, () => _ = Run(() => line.Open(null))));
    }

    /// <summary>A line that opens a web page. A negative order hides it if there is no such page.</summary>
    private SettingsLine Page(string icon, string text, string address, int order) => new(icon, text, _ => pages.Open(address))
    {
        Order = address.Length == 0 ? -1 : order,
    };

    private async Task AddChildren()
    {
        if (!await gate.Renew()) return;
        await onlyHere.Ask(async question => await screens.Ask(question));
        Show();
    }

    private async Task LogIn(AuthenticationChoice choice)
    {
        analytics.LogEvent(choice == AuthenticationChoice.Login ? "Log In" : "Sign Up");
        await menu.Open(choice);
        Show();
    }
}
