/*
 * Shows the face, crowns and settings of one child, and turns each tap into a change through
 * ChildCare. The page does not update its own controls after a change: it calls the refresh
 * callback, and ParentsBoard answers with a newly built page that reads the new values. Faces and
 * languages are chosen on a page opened in place of this one, whereas renaming, starting over and
 * deleting go through questions that are awaited. Only deletion ends with leave, since there is
 * then no child left to show.
 */
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>One child, and all that a grown-up can change about it.</summary>
public sealed class ChildPage : Group
{
    /// <summary>The name of the game, as it stands in sentences.</summary>
    private const string GameName = "Pawnhollow";

    private readonly IProfile child;
    /// <summary>
    /// ParentsBoard supplies these three callbacks, so the page can move on without knowing the
    /// sheet that holds it.
    /// </summary>
    private readonly Action refresh;
    private readonly Action leave;
    private readonly Action<Label, Element> open;

    [Inject] private readonly ChildCare care = null!;
    [Inject] private readonly LocaleManager locales = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly Texts texts = null!;

    /// <param name="child">Whom it is about.</param>
    /// <param name="refresh">Shows the page anew.</param>
    /// <param name="leave">Goes back to all children.</param>
    /// <param name="open">Shows something else in place of this page, until the parent comes back.</param>
    public ChildPage(IProfile child, Action refresh, Action leave, Action<Label, Element> open) : base("Child page") =>
        (this.child, this.refresh, this.leave, this.open) = (child, refresh, leave, open);

    /// <summary>What stands for the name of a child who has none.</summary>
    private string Name => NameRule.Shorten(child.Nickname) is { Length: > 0 } name ? name : texts.Get("default_child_profile_name");

    protected override void Created()
    {
        base.Created();
        var face = new FaceButton(care.FaceOf(child), ChooseFace, 208) { IsHappy = true };
        // Null means no badge at all, while a count of 0 would still show one.
        if (care.CrownsOf(child) is { } crowns) face.Add(MakeCrowns(crowns).At(Anchor.Bottom, 0, -24));
        // May be null if no locale fits the child's language; the row below then shows the flag of
        // the default one.
        var language = locales.GetNearestLocale(child.Details.Language);
        var lines = new Column(12, "Lines")
        {
            new PaperLine("edit", "name", () => _ = Run(Rename)).FillWidth(),
            PaperLine.Switch("help", "assist-mode", care.IsHelped(child), isOn => care.SetHelped(child, isOn)).FillWidth(),
            new PaperLine((language ?? locales.DefaultLocaleUI).Flag!, "language", ChooseLanguage).FillWidth(),
            new PaperLine("retry", "reset-progress", () => _ = Run(BeginAnew)).FillWidth(),
            new PaperLine("trash", "delete-child", () => _ = Run(Delete)).FillWidth(),
        };
        // The rows start beyond the face in each layout: it ends at 44 + 208 = 252 before 310, at
        // 24 + 150 = 174 before 200, and in the last one, where it is on top, at 30 + 196 = 226
        // before 270. Change the sizes together.
        this.Holding(
            face.For(one => one.Sized(208, 214).At(Anchor.Left, 44, 10), one => one.Sized(150, 155).At(Anchor.Left, 24, 10), one => one.Sized(190, 196).At(Anchor.Top, 0, 30)),
            lines.For(one => one.Fill(310, 34, 38, 40), one => one.Fill(200, 34, 24, 40), one => one.Fill(24, 270, 24, 30)));
    }

    /// <summary>What grown-ups want to know first.</summary>
    private static Image MakeCrowns(int crowns) => new Image("label", "Crowns") { Touchable = false }.Sized(104, 42).Holding(
        new Image("place-crown").Sized(44, 31).At(Anchor.Left, 13, 3), new Label($"{crowns}", 28).Sized(36, 34).At(Anchor.Right, 11, 2));

    /// <summary>
    /// The change comes before the refresh, because the rebuilt page reads the face again. That
    /// page also replaces the choice of faces, so nothing has to close it.
    /// </summary>
    private void ChooseFace() => open(new Label().Says("new-child-face", Name), new FaceChoice(care.FaceOf(child), name =>
    {
        care.GiveFace(child, name);
        refresh();
    }));

    private void ChooseLanguage() => open(new Label().Says("language"), new LanguageSelectionView(child.Details.Language, Speak));

    private void Speak(string cultureName)
    {
        // Must be stored first: the page that refresh builds picks its flag from the child's
        // details.
        care.SetLanguage(child, cultureName);
        refresh();
    }

    private async Task Rename()
    {
        // Null means that no name was given, and the child stays as it is. The other children's
        // names go along with the question.
        if (await screens.Ask(new NameQuestion("new-child-name", child.Nickname, care.NamesBeside(child)) { Face = care.FaceOf(child) }) is not { } name)
            return;
        care.Rename(child, name);
        refresh();
    }

    private async Task BeginAnew()
    {
        // The game comes first and the child second here, but the message after the reset takes
        // them the other way round, as the numbers in the two text keys show.
        var question = new Question("are-you-sure-you-want-to-reset-0-progress-for-1-this-action-cannot-be-undone", GameName, Name)
        {
            Face = care.FaceOf(child),
            Yes = "reset-progress",
            No = "Pebblecap.Cancel",
            IsGrave = true,
        };
        if (!await screens.Ask(question)) return;
        care.BeginAnew(child);
        // The answer is ignored; awaiting it only delays the two refreshes until the message is
        // closed.
        await screens.Ask(new Question("0-progress-in-1-has-been-reset", Name, GameName) { Face = care.FaceOf(child) });
        care.Refresh(child);
        refresh();
    }

    private async Task Delete()
    {
        // Passes the nickname as stored, so it may be empty here, unlike Name, which falls back to
        // a default text.
        var question = new Question("are-you-sure-you-want-to-delete-this-user-profile")
        {
            Title = "confirm-deletion",
            Face = care.FaceOf(child),
            FaceName = child.Nickname,
            Yes = "delete-profile",
            No = "Pebblecap.Cancel",
            IsGrave = true,
        };
        if (!await screens.Ask(question)) return;
        care.Delete(child);
        // A refresh would build a page for the deleted child, so this returns to the list.
        leave();
    }
}
