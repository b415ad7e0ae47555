/*
 * Builds a sheet as one column of rows, once, in OnCreated. The conditions for optional rows are
 * read at that moment, so a later change, such as a new session, shows only in a newly created
 * sheet. Line gives the simple rows their common layout, and the other helpers supply their
 * controls or the larger reset row. The accessibility controls write straight to the
 * AccessibilityManager, without a step to save or cancel.
 */
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Settings: screen reader, licences, problem report, version, and the reset of the current profile's progress.</summary>
public sealed class SettingMenu : Menu
{
    /// <summary>
    /// Width before scaling. The column's padding takes 52 on both sides, so rows are Wide - 104 =
    /// 656 wide; change the padding and the 104 together.
    /// </summary>
    private const float Wide = 760;
    private const double SecondsToStartAgain = 3;
    private const int SlowestSpeech = 0;
    private const int FastestSpeech = 100;

    /// <summary>Number of characters per page of the licences. With the usual number, a release has hundreds of pages.</summary>
    private const int LicencePageSize = 15_000;

    [Inject] private readonly AccessibilityManager accessibility = null!;
    [Inject] private readonly LegalInformation legal = null!;
    [Inject] private readonly ServiceAddresses addresses = null!;
    [Inject] private readonly ProblemReport report = null!;
    [Inject] private readonly AppInfo app = null!;
    [Inject] private readonly AppVersionManager versions = null!;
    [Inject] private readonly IProfileSessionManager sessions = null!;
    /// <summary>
    /// Null where no such command is registered. Then OnCreated adds no reset row, which is why
    /// ResetProgression can use it without a check.
    /// </summary>
    [Inject(Optional = true)] private readonly IResetProgressionCommand? resetProgression = null;
    [Inject] private readonly IAnalytics analytics = null!;

    public SettingMenu() : base("Settings")
    {
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // The frame and the close button are marked as free, because Fill and At place them
        // instead of the column.
        var rows = new Column(2, "Settings") { new Image("frame-message") { Solid = true, IsFree = true }.Fill() }.Padded(52, 44);
        rows.Add(new Label(fontSize: 40).Localized("Pebblecap.StatusMenu.Settings"));
        if (!accessibility.UseStub) rows.Holding(MakeAccessibilityLines());
        if (legal.ThirdPartyComponents.Count > 0)
            rows.Add(Line("info", "Pebblecap.Legal.Header", MakeOpenButton("legal",
                () => Screens.Show(new LegalInfoViewer(legal) { MaxCharacterPage = LicencePageSize }))));
        // Without an address for diagnostics there is no row. The scene's name is read on the tap,
        // not when the row is built.
        if (addresses.Diagnostics.Length > 0)
            rows.Add(Line("mail", "Pebblecap.DiagnosticsReporter.ButtonTitle",
                MakeOpenButton("report", () => report.Send("Sent from " + Game.Scenes.Active!.Name))));
        // Needs a running session, so the row is missing when the sheet is opened while nobody
        // plays.
        if (resetProgression is not null && sessions.Current is { } session) rows.Add(MakeResetLine(session.Profile));
        // Falls back from the full to the short version, then to an empty text, but only if the
        // value before is null.
        rows.Add(new Label(fontSize: 26) { UsesTextFont = true }.Localized("Pebblecap.Settings.Version", app.FullVersion ?? app.Version ?? "")
            .Named("version").With(new TouchArea(), new ExceptionThrower()));
        if (versions.AvailableUpdate)
            rows.Add(new Label(fontSize: 26) { UsesTextFont = true }.Localized("Pebblecap.AppUpdateNotifier.UpdateAvailable.Message", versions.LatestVersion)
                .Wide(Wide - 104).Named("new version"));
        var cross = CreateCloseButton().At(Anchor.TopRight, -28, -22);
        cross.IsFree = true;
        rows.Add(cross);
        // A portrait window shrinks the whole column to 664 / 760, about 0.87, so the rows keep
        // their proportions. The other case sets 1 explicitly to undo that.
        Page.Add(rows.Wide(Wide).For(one => one.Scaled(1), portrait: one => one.Scaled(664 / Wide)).At(Anchor.Middle));
    }

    /// <summary>
    /// The icon covers 0 to 44 and the text 60 to 490 of the 656; the control is aligned to the
    /// right edge. The icon needs a drawing whose name ends in "-ink".
    /// </summary>
    private static Group Line(string icon, string text, Element control) => new Group(text + " line").High(68).Wide(Wide - 104).Holding(
        new Image($"interface/icons#{icon}-ink") { Touchable = false }.Sized(44, 44).At(Anchor.Left),
        new Label(fontSize: 28) { UsesTextFont = true, Align = TextAlign.Left, SmallestSize = 18 }.Localized(text).Sized(430, 44)
            .At(Anchor.Left, 60, 0),
        control.At(Anchor.Right));

    private Button MakeOpenButton(string name, Func<Task> clicked) => new Button(icon: "right", clicked: () => _ = Run(clicked), name: name).Sized(60, 63);

    private IEnumerable<Element> MakeAccessibilityLines()
    {
        // Created before the keyboard switch, though shown below it, because that switch's handler
        // locks and resets it. The reader can be switched only while keyboard navigation is on.
        var reader = new Toggle("switch", accessibility.IsReaderEnabled, name: "read aloud") { Locked = !accessibility.IsEnabled };
        reader.Changed += isOn =>
        {
            LogToggle("Toggle Accessibility Reader", isOn);
            accessibility.IsReaderEnabled = isOn;
        };
        yield return Line("computer", "Pebblecap.Settings.Keyboard", new Toggle("switch", accessibility.IsEnabled, changed: isOn =>
        {
            accessibility.IsEnabled = isOn;
            reader.Locked = !isOn;
            LogToggle("Toggle Accessibility Navigation", isOn);
            // Sets the switch, not the manager: in this class, IsReaderEnabled is written only by
            // the handler of reader.Changed.
            if (!isOn) reader.Value = false;
        }, name: "keyboard"));
        yield return Line("ear", "Pebblecap.Settings.Reader", reader);
        // The slider yields fractions, but the rate is whole. Math.Round takes halves to the even
        // neighbour: 42.5 becomes 42, and 43.5 becomes 44.
        yield return Line("clock", "Pebblecap.Settings.ReaderSpeed", new Slider(accessibility.SpeechRate, SlowestSpeech, FastestSpeech,
            value => accessibility.SpeechRate = (int)Math.Round(value), "speed").Wide(290));
    }

    /// <summary>
    /// Creates the line that resets the progress. Its button must be held for some seconds, to prevent accidental resets.
    /// </summary>
    private Group MakeResetLine(IProfile child) => new Group("Start again").Wide(Wide - 104).High(182).Holding(
        new Image("interface/school#line").High(4).At(Anchor.Top).FillWidth(),
        new Label(fontSize: 28) { Align = TextAlign.Left, SmallestSize = 18 }.Localized("Pebblecap.Settings.StartAgain").Sized(500, 40)
            .At(Anchor.TopLeft, 0, 14),
        new Label(fontSize: 24) { UsesTextFont = true, Align = TextAlign.Left, SmallestSize = 16 }
            .Localized("Pebblecap.Settings.StartAgainMessage", child.Nickname).Sized(500, 120).At(Anchor.TopLeft, 0, 56),
        new TimedButton("retry", ResetProgression, SecondsToStartAgain, "start again").At(Anchor.Right, 6, -6));

    /// <summary>
    /// Resets the progress of the current profile. Runs in the persistent scene, because the reset closes the current one.
    /// </summary>
    private void ResetProgression() => _ = Game.Scenes.PersistentScene.Services.Get<RoutineScope>().Run(() => resetProgression!.Execute());

    /// <summary>
    /// StatusMenu logs its teacher mode with the same "enable" key, so keep the key the same in
    /// both.
    /// </summary>
    private void LogToggle(string eventName, bool enable) =>
        analytics.LogEvent(eventName, new Dictionary<string, object> { ["enable"] = enable });
}
