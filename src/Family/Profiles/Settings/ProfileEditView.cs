using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Settings page of one profile.</summary>
public sealed class ProfileEditView : Group
{
    private readonly IProfile child;
    private readonly AvatarButton button;

    /// <summary>
    /// Holds the line that deletes the profile. Hidden for the last one of the family, because there must always be one that can play.
    /// </summary>
    private readonly Group deleteArea = new Group("Ending").High(120);

    /// <summary>The line that adds a child to the signed-in account. For a child who is there, other modules add lines in its place.</summary>
    private SettingsRow? addLine;
    private SettingsRow[] accountLines = [];

    [Inject] private readonly ProfileDialogs dialogs = null!;
    [Inject] private readonly ParentGate gate = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly FamilyProfileEditor editor = null!;
    [Inject] private readonly AccountOverview overview = null!;
    [Inject] private readonly ChildrenOnlyHere onlyHere = null!;
    [Inject] private readonly FamilyLoginAccessController login = null!;
    [Inject] private readonly Texts texts = null!;
    [Inject] private readonly IReadOnlyList<SettingsLine> extraLines = null!;

    /// <param name="chooseFace">Shows all avatars in place of this page.</param>
    public ProfileEditView(IProfile child, Action chooseFace) : base("Child page") =>
        (this.child, button) = (child, new AvatarButton(clicked: chooseFace, width: 208, name: "choose face") { IsHappy = true });

    /// <summary>Shows the current data of the profile.</summary>
    public void Refresh()
    {
        if (!IsAlive) return;
        button.Face = child.Family.EmoteId;
        var age = editor.AgeOf(child);
        button.Caption = age > 0 ? texts.Get("years", age) : "";
        var isOnlyHere = onlyHere.All.Contains(child);
        addLine?.GameObject.Active = isOnlyHere;
        foreach (var line in accountLines) line.GameObject.Active = !isOnlyHere;
        deleteArea.GameObject.Active = overview.IsForeign(child) || overview.FamilySize > 1;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var lines = new Column(10, "Lines") { Align = Anchor.Top }.Holding(
            MakeLine("edit", "ProfileSettings.NameAndAge", dialogs.Change),
            new Label(fontSize: 28) { Align = TextAlign.Left }.Localized("progress").High(44).FillWidth(8));
        if (login.LoggedIn) accountLines = [.. extraLines.Where(line => line.IsAboutChild && line.IsOffered()).OrderBy(line => line.Order)
            .Select(line => MakeLine(line.Icon, line.Text, line.Open))];
        lines.Holding(accountLines).Holding(
            addLine = MakeLine("lock", "Account.Add", AddToAccount),
            new SettingsRow("retry", new Label().Localized("reset-game", Tracking.AppName), "reset-game", () => _ = Run(() => dialogs.ConfirmReset(child)))
                .FillWidth(),
            deleteArea.FillWidth().Holding(MakeLine("trash", "ProfileDeletion.Delete", dialogs.Delete).At(Anchor.Bottom).FillWidth()));
        this.Holding(
            button.For(one => one.Sized(208, 214).At(Anchor.Left, 44, 26), one => one.Sized(150, 155).At(Anchor.Left, 24, 26), one => one.Sized(190, 196)
                .At(Anchor.Top, 0, 34)),
            lines.For(one => Beside(one, 310, 38), one => Beside(one, 200, 24), one => one.Fill(24, 290, 24, 30)));
    }

    private async Task AddToAccount(IProfile child)
    {
        if (!await gate.Renew()) return;
        var question = new Question("Account.Add.Message", login.AccountName)
        {
            Title = "Account.Add",
            MoreParagraphs = child.HasParent ? [("Login.OnlyHere.Others", NameValidator.Shorten(overview.NameOf(child)))] : [],
            Face = child.Family.EmoteId,
            FaceName = overview.NameOf(child),
            Yes = "Account.Add.Yes",
            No = "cancel",
        };
        if (await screens.Ask(question)) onlyHere.Add(child);
    }

    /// <summary>Places the lines beside the avatar, and centres them on a taller page.</summary>
    private static Column Beside(Column lines, float left, float right)
    {
        var end = 36 + lines.Canvas!.SpareHeight / 2;
        return lines.Fill(left, end, right, end);
    }

    private SettingsRow MakeLine(string icon, string text, Func<IProfile, Task> open) => new SettingsRow(icon, text, () => _ = Run(() => open(child)))
        .FillWidth();
}
