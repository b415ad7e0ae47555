/*
 * Offers three buttons that all lead to Choose, and answers with the chosen type only if the
 * version is not outdated. Play starts a version check beside the wait for an answer, so the menu
 * is usable at once. Choose waits for that check if it is still running, then either completes the
 * screen or shows a dialog about the update. After the dialog the screen stays incomplete, so Play
 * goes on waiting and the user can choose again.
 */
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow.School;

/// <summary>
/// Asks whether the user is a pupil, a teacher or a parent. Pupils have the primary button, which children find without reading. Prevents
/// the login if this version of the game is outdated.
/// </summary>
public sealed class UserTypeSelectionMenu : ScreenController<UserType>
{
    private readonly Button teacher;
    private readonly Button parent;
    /// <summary>
    /// Null until the first call of Play. Choose reads it to find out whether a check is still
    /// running.
    /// </summary>
    private Routine? versionCheck;

    [Inject] private readonly AppVersionManager versions = null!;
    [Inject] private readonly ServiceAddresses addresses = null!;
    [Inject] private readonly WebPages pages = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly TeacherMode teacherMode = null!;
    [Inject] private readonly AdultGate gate = null!;
    [Inject] private readonly WaitIndicator indicator = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    public UserTypeSelectionMenu() : base("UserTypeSelectionMenu")
    {
        // Each layout sets the opacity: 1 shows the slate, and 0 hides it in portrait, where it
        // gets no position.
        var slate = Slate.Make("class").Scaled(0.92f).For(one => one.Faded(1).At(Anchor.Bottom, -454, 184), one => one.Faded(0));
        teacher = MakeButton(UserType.Teacher, "teacher");
        parent = MakeButton(UserType.Parent, "parents");
        this.Holding(
            new LegalLinks(),
            new VersionTag(Anchor.TopRight),
            new ReportButton(),
            LanguageButton.Create().At(Anchor.TopLeft, 28, 27),
            TitleScenery.MakeStalk().For(stalk => stalk.At(Anchor.Bottom, 0, 64), portrait: stalk => stalk.At(Anchor.Bottom, 0, 420)),
            Drawn.MakeName().For(name => name.Hang(565, 2, TitleScenery.HangsLow(name) ? 110 : -19), portrait: name => name.Hang(660, 0, 110)),
            slate,
            new CharacterElement("queen", 0.92f).StandAt((-310, 166), (-300, 166), (-180, 330)),
            new CharacterElement("king", 0.92f).StandAt((290, 166), (280, 166), (160, 330)),
            new CharacterElement("pawn", 0.6f).StandAt((412, 162), (386, 162), (262, 326)),
            teacher.For(one => one.On(290, 610), one => one.On(340, 610), one => one.At(Anchor.Bottom, -175, 230)),
            parent.For(one => one.On(990, 610), one => one.On(940, 610), one => one.At(Anchor.Bottom, 175, 230)),
            new PrimaryButton(() => Choose(UserType.Student), 208,
                name: nameof(UserType.Student))
            { Portrait = Avatars.PictureOf("pawn"), HasBadge = true }.For(
                one => one.Sized(208, 208).On(640, 366), portrait: one => one.Sized(232, 232).AboveLawn(0, 710)),
            Drawn.Paper($"Pebblecap.UserType.{UserType.Student}", 34).For(one => one.On(640, 579), portrait: one => one.AboveLawn(0, 480)),
            new LoginEndedNote());
    }

    /// <summary>
    /// Shows the menu. Each time it fetches the minimal version again until that is known, since the last try may have failed without a
    /// connection.
    /// </summary>
    public override Task<UserType> Play()
    {
        // The pattern also fails for null, so the first call starts a check, as does a call after
        // a finished one. A running check is kept, so Choose has a single routine to wait for.
        if (versionCheck is not { IsRunning: true }) versionCheck = Run(CheckVersion);
        return base.Play();
    }

    /// <summary>Texts side by side have the same font size, so both buttons are as wide as the longer text needs.</summary>
    protected override void LateUpdate()
    {
        base.LateUpdate();
        // The width never falls below 240. Minimal widths of 200 and 220 give 240, while 210 and
        // 265 give 265 for both buttons.
        var width = Math.Max(240, Math.Max(teacher.MinWidth, parent.MinWidth));
        // Comparing one button is enough, because both start at 240 and are only resized together
        // here. Without the comparison the widths would be set on every update.
        if (teacher.Width != width) _ = (teacher.Wide(width), parent.Wide(width));
    }

    /// <summary>
    /// Blocks nothing by itself. It refreshes the minimal version and records an outdated one,
    /// while Choose reads IsOutdated again for its decision.
    /// </summary>
    private async Task CheckVersion()
    {
        await versions.RefreshMinimalVersion();
        if (!versions.IsOutdated) return;
        Game.Log.Info($"This version is outdated, so nobody can sign in. Current: {versions.CurrentVersion}, minimal: {versions.MinimalVersion}");
        analytics.LogEvent("Use Outdated App", new Dictionary<string, object>
        {
            ["current_app_version"] = versions.CurrentVersion.ToString(),
            ["minimal_app_version"] = versions.MinimalVersion.ToString(),
        });
    }

    /// <summary>
    /// The initial width of 240 equals the lower limit in LateUpdate, so short texts need no
    /// resizing.
    /// </summary>
    private Button MakeButton(UserType type, string icon) =>
        new Button("answer-word", icon, "", () => Choose(type), type.ToString()).Localized($"Pebblecap.UserType.{type}").Sized(240, 78);

    private void Choose(UserType type) => _ = Run(async () =>
    {
        // Wait for the version check. Without an answer, the last known minimal version counts.
        if (versionCheck is { IsRunning: true }) await indicator.RunToEnd(() => Until(() => !versionCheck.IsRunning).AsTask());
        // Only this branch leaves the screen incomplete, so no login follows.
        if (versions.IsOutdated) await ShowOutdated();
        else Complete(type);
    });

    private async Task ShowOutdated()
    {
        // Without a catalog address there is no page to open, so the message just names the
        // minimal version and offers no choice.
        if (addresses.School.AppCatalog.Length == 0)
        {
            await screens.Ask(new Question("Pebblecap.AppUpdateNotifier.UpdateAvailable.Message", versions.MinimalVersion)
            {
                Title = "Pebblecap.OutdatedApp.Title",
                Characters = ["queen", "pawn"],
            });
            return;
        }
        var question = new Question("Pebblecap.OutdatedApp.Message")
        {
            Title = "Pebblecap.OutdatedApp.Title",
            Yes = "Pebblecap.Yes",
            No = "Pebblecap.No",
            Characters = ["queen", "pawn"],
        };
        // Declining the question or not passing the gate returns to the menu, with teacher mode
        // untouched and no page opened.
        if (!await screens.Ask(question)) return;
        if (!await gate.Pass()) return;
        teacherMode.Active = true;
        await pages.Open(addresses.School.AppCatalog);
    }
}
