/*
 * Lets an adult change the avatar, name, assist mode, language and progress of one profile, or
 * delete it. LocalProfileEditor carries out the changes, and the page itself holds only the
 * profile and three callbacks from ParentSettingsSheet. Most actions end with refresh, which
 * replaces the page by a new one with current values; the assist mode switch only passes its state
 * on, and deletion leaves for the list. Questions are awaited, and a declined one ends the action
 * before anything is changed.
 */
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>Settings of one profile, for adults.</summary>
public sealed class ProfileSettingsPage : Group
{
    /// <summary>The name of the game for texts with a placeholder.</summary>
    private const string GameName = "Pawnhollow";

    private readonly IProfile child;
    private readonly Action refresh;
    private readonly Action leave;
    private readonly Action<Label, Element> open;

    [Inject] private readonly LocalProfileEditor editor = null!;
    [Inject] private readonly LocaleManager locales = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly Texts texts = null!;

    /// <param name="refresh">Shows the page again with the changed values.</param>
    /// <param name="leave">Returns to the list of profiles.</param>
    /// <param name="open">Replaces this page by another one until the parent goes back.</param>
    public ProfileSettingsPage(IProfile child, Action refresh, Action leave, Action<Label, Element> open) : base("Child page") =>
        (this.child, this.refresh, this.leave, this.open) = (child, refresh, leave, open);

    /// <summary>The nickname, or a default name if it is empty.</summary>
    private string Name => NameValidator.Shorten(child.Nickname) is { Length: > 0 } name ? name : texts.Get("default_child_profile_name");

    protected override void OnCreated()
    {
        base.OnCreated();
        var button = new AvatarButton(editor.GetAvatar(child), ChooseFace, 208) { IsHappy = true };
        // The counter is left out only for null; 0 crowns still get one.
        if (editor.CrownsOf(child) is { } crowns) button.Add(new CrownCounter(crowns).At(Anchor.Bottom, 0, -24));
        // Without a matching locale this is null, and the language row uses the flag of the
        // default locale.
        var language = locales.GetNearestLocale(child.Details.Language);
        var lines = new Column(12, "Lines")
        {
            new SettingsRow("edit", "name", () => _ = Run(Rename)).FillWidth(),
            SettingsRow.Switch("help", "assist-mode", editor.IsAssistModeOn(child), isOn => editor.SetAssistMode(child, isOn)).FillWidth(),
            new SettingsRow((language ?? locales.DefaultLocaleUI).Flag!, "language", ChooseLanguage).FillWidth(),
            new SettingsRow("retry", "reset-progress", () => _ = Run(ResetProgress)).FillWidth(),
            new SettingsRow("trash", "ProfileDeletion.Delete", () => _ = Run(Delete)).FillWidth(),
        };
        // Avatar and rows must not overlap: the avatar takes up 44 + 208 = 252 of the 310 left
        // free beside the rows, then 24 + 150 = 174 of 200, and in the last layout 30 + 196 = 226
        // of 270 above them.
        this.Holding(
            button.For(one => one.Sized(208, 214).At(Anchor.Left, 44, 10), one => one.Sized(150, 155).At(Anchor.Left, 24, 10), one => one.Sized(190, 196)
                .At(Anchor.Top, 0, 30)),
            lines.For(one => one.Fill(310, 34, 38, 40), one => one.Fill(200, 34, 24, 40), one => one.Fill(24, 270, 24, 30)));
    }

    /// <summary>
    /// The picker calls back with the chosen name. Storing it before the refresh matters, since the
    /// new page asks the editor for the avatar.
    /// </summary>
    private void ChooseFace() => open(new Label().Localized("NewProfile.Avatar", Name), new AvatarPicker(editor.GetAvatar(child), name =>
    {
        editor.SetAvatar(child, name);
        refresh();
    }));

    private void ChooseLanguage() => open(new Label().Localized("language"), new LanguageSelectionView(child.Details.Language, ChangeLanguage));

    private void ChangeLanguage(string cultureName)
    {
        // Stored before the refresh, which reads the language again to find the flag.
        editor.SetLanguage(child, cultureName);
        refresh();
    }

    private async Task Rename()
    {
        // The names of the other profiles are given to the question, with this child left out so
        // that its own name is not among them. Null ends the action without a change.
        if (await screens.Ask(new NameQuestion(child.Nickname, editor.GetOtherNames(child)) { Face = editor.GetAvatar(child) }) is not { } name) return;
        editor.Rename(child, name);
        refresh();
    }

    private async Task ResetProgress()
    {
        // Arguments fill the placeholders by position: 0 is the game and 1 the child. In the later
        // message 0 is the child and 1 the game, so the two calls must not be made alike.
        var question = new Question("are-you-sure-you-want-to-reset-0-progress-for-1-this-action-cannot-be-undone", GameName, Name)
        {
            Face = editor.GetAvatar(child),
            Yes = "reset-progress",
            No = "Pebblecap.Cancel",
            IsDestructive = true,
        };
        if (!await screens.Ask(question)) return;
        editor.ResetProgress(child);
        // Only tells the parent that it is done, so its result is not used. The profile and the
        // page are refreshed once it is closed.
        await screens.Ask(new Question("0-progress-in-1-has-been-reset", Name, GameName) { Face = editor.GetAvatar(child) });
        editor.Refresh(child);
        refresh();
    }

    private async Task Delete()
    {
        var question = new Question("are-you-sure-you-want-to-delete-this-user-profile")
        {
            Title = "confirm-deletion",
            Face = editor.GetAvatar(child),
            FaceName = child.Nickname,
            Yes = "delete-profile",
            No = "Pebblecap.Cancel",
            IsDestructive = true,
        };
        // The only guard before the deletion: any answer but yes leaves the profile and this page
        // as they are.
        if (!await screens.Ask(question)) return;
        editor.Delete(child);
        // The profile is gone, so the page must not be refreshed; the list is built again without
        // it.
        leave();
    }
}
